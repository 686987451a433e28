// The rules' fixed numbers and the few texts and switches that every feature may ask for.
#pragma once

constexpr int PROTO_VERSION = 20190328;
constexpr int INVALID_ID = -1;
constexpr int RET_OK = 0;
constexpr int NET_TIMEOUT = 10;        // seconds until the waiting circle gives up
constexpr int DAILY_REFRESH_TIME = 5;  // o'clock

constexpr int MAX_SIGNATURE_LEN = 60;
constexpr int MAX_LEGIONNAME_LEN = 18;
constexpr int MAX_LEGIONNOTICE_LEN = 60;
constexpr int MAX_CHAT_LEN = 30;
constexpr int CHAT_MAX_LINE = 30;    // kept of each channel
constexpr int CHAT_MAX_OBJECT = 10;  // partners of private chats

constexpr int MAX_ROLE_LEVEL = 110;
constexpr int MAX_VIPLEVEL = 16;
constexpr int MAX_HERO_STAR = 8;
constexpr int GOD_MAX_STAR = 9;
constexpr int OPEN_AWAKE_STAR = 3;
constexpr int OPEN_CAST_STAR = 8;
constexpr int MAX_FIGHT_ROUND = 20;
constexpr int MAX_FIGHT_CELL = 5;  // heroes in a wave
constexpr int TILI_BASE_VALUE = 100;
constexpr int TILI_MAX_LIMIT = 150;
constexpr int TILI_RECOVERY_CD = 300;  // seconds for each point
constexpr int WORLD_NODE_MAX = 100;
constexpr int ROBOT_MAX_NUM = 10000;
constexpr int TREASURE_FAST_VIP_LIMIT = 3;
constexpr int TREASURE_TEN_VIP_LIMIT = 8;
inline int OPEN_FRIENDS_LEVEL = 7;  // until the table functionUnlock says otherwise
inline int OPEN_LEGION_LEVEL = 18;

constexpr int ZORDER_TOP = 10000000;
constexpr int ZORDER_BOTTOM = -1000000;
constexpr int TOUCHPRIORITY_MAX = 1000000;  // smaller ones are served first
constexpr int TOUCHPRIORITY_MIN = -1000000;
constexpr int MOVE_DIST_TEST = 225;  // the square of a distance: from here a touch is a drag
constexpr int kXkTableViewFillTopDown = 0;
constexpr int kXkTableViewFillBottomUp = 1;
constexpr int REDPOINT_STATE_CLOSE = 0;
constexpr int REDPOINT_STATE_OPEN = 1;
constexpr const char* NOTIFY_TAG_PATH = "image/common/notifytag.png";

inline double g_AwardShowDelayTime = 0;  // seconds until awards are shown, while something else plays
inline int GMTAB_COUNT = 0;              // tabs of the server-run activities,
inline int GMTAB_CHATHORNGIFT = 0;       // and the one that the chat opens

inline bool g_IOSTSCheck = false;  // builds that a store reviews hide some features
inline bool g_QQTSCheck = true;

constexpr const char* EHeroTypeDesc[] = {"", "力将", "智将", "体将"};  // by EHeroType
constexpr const char* EServerStateTex[] = {                            // by the server's state, the last for 0
    "ui/image/login/serverlist/serverlist_state4.png", "ui/image/login/serverlist/serverlist_state1.png",
    "ui/image/login/serverlist/serverlist_state2.png", "ui/image/login/serverlist/serverlist_state3.png",
    "ui/image/login/serverlist/serverlist_state4.png"};

// What a post to the account server asks for; its answer comes back with it.
enum AccountPost {
    E_QO_MSG_REG = 10001,
    E_QO_MSG_LOGIN = 10002,
    E_QO_MSG_VISITOR = 10003,
    E_QO_MSG_AC_CHECK = 10004,
    E_QO_MSG_VERIFY = 10005,
    E_QO_MSG_FINDBACKPWD = 10007,
    E_QO_MSG_BINDPHONE = 10008,
    E_QO_MSG_REFRESH_TOKEN = 10009,
    E_QO_MSG_AC_UP = 10010,
    E_QO_REPORT = 10012,
    E_QO_MSG_CHANGEPWD = 10013,
};

// The pages of the rule window.
enum RuleType {
    RuleType_World = 1,
    RuleType_Yuanzheng = 2,
    RuleType_DailyFuben_Pata = 3,
    RuleType_EquipDecompose = 4,
    RuleType_HeroDecompose = 5,
    RuleType_GemsDecompose = 6,
    RuleType_LegionDonate = 7,
    RuleType_LegionBoss = 8,
    RuleType_LegionGame = 9,
    RuleType_LegionParty = 10,
    RuleType_LegionTrain = 11,
    RuleType_LegionBless = 12,
    RuleType_HeroSoul = 13,
    RuleType_TreaSure = 14,
    RuleType_HeroReset = 15,
    RuleType_WorldRes = 16,
    RuleType_ActivityHeroSummon = 17,
    RuleType_Robber = 18,
    RuleType_TimeForce = 19,
    RuleType_LegionDispute = 20,
    RuleType_ForKing = 21,
    RuleType_ShopKing = 22,
    RuleType_WarApply = 23,
    RuleType_WarForce = 24,
    RuleType_WarBattle = 25,
    RuleType_MazeMain = 26,
    RuleType_MazeForce = 27,
    RuleType_MazeDesign = 28,
    RuleType_MazeStar = 29,
    RuleType_OsRank = 30,
    RuleType_Rebate = 31,
    RuleType_CrossTurntable = 32,
};

// The animations that celebrate a success.
constexpr const char* UI_EFFECT_SHENGJI_SUC = "shengji";
constexpr const char* UI_EFFECT_HECHENG_SUC = "hencheng";
constexpr const char* UI_EFFECT_RONGLIAN_SUC = "ronglian";
constexpr const char* UI_EFFECT_CHUANGONG_SUC = "chuangong";
constexpr const char* UI_EFFECT_CUILIAN_SUC = "cuilian";
constexpr const char* UI_EFFECT_JIEYIN_SUC = "jieyin";
constexpr const char* UI_EFFECT_WUKONG_SUC = "wukong";
constexpr const char* UI_EFFECT_FULING_SUC = "fuling";
constexpr const char* UI_EFFECT_QIANGHUA_SUC = "qianghua";
constexpr const char* UI_EFFECT_JINJIE_SUC = "jinjie";
constexpr const char* UI_EFFECT_XIULIAN_SUC = "xiulian";
constexpr const char* UI_EFFECT_TUPO_SUC = "tupo";
constexpr const char* UI_EFFECT_ZHUZAO_SUC = "zhuzao";
constexpr const char* UI_EFFECT_JIHUO_SUC = "jihuo";
constexpr const char* UI_EFFECT_XUNLIAN_SUC = "xunlian";
