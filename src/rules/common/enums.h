// The words that features, tables and servers share, as numbers:
//
//   if (award.type == ECommonAwardType::Item) ...
//   void showShopWnd(EShopTab tab);                  // showShopWnd(EShopTab::Maze), or with a number that a server sent
//
// Most of these numbers come from tables and servers and go back there, so each is an int that says what it means: it
// compares, indexes and switches like one. The numbers are in saved data, in res/config and on the wire: add, never change.
// What only a battle knows stands in rules/battle/enums.h.
#pragma once
// clang-format off

struct Enum {
    // Not explicit, so a plain int from a table or server turns into one of these types without a
    // cast: showShopWnd(4) passes an EShopTab of 4. Nothing checks the range, so a number without
    // a name is kept as it came, and a switch has to cope with it. The default is 0, which many
    // types below don't name.
    constexpr Enum(int number = 0) : number(number) {}
    // This conversion lets a value stand in a switch, an index or a condition. It also lets values
    // of two different types be compared without an error: an EShopTab of 3 equals
    // EShopType::Honor, although that tab is called Arena.
    constexpr operator int() const { return number; }
    // The types below add names but no data, so a value is one int. The names are constants of an
    // unnamed enum inside the struct, not objects of it: ECommonAwardType::Gold becomes an
    // ECommonAwardType when it initializes or is assigned to one.
    int number;
};

// Awards and money. The currencies have the numbers of the money panel, and Wealth has a field named like each.

struct ECommonAwardType : Enum { using Enum::Enum; enum {
    // 14 and 15 are left out because the panel below uses them for SkillBook and Reset, which have
    // no name as awards.
    Gold = 1, Diamond = 2, Food = 3, Tili = 4, BarCard = 5, Soul = 6, EquipSoul = 7, Arena = 8, Bgz = 9, Legion = 10, Horn = 11,
    // 17 and 19 are where the two lists part: here they are VipExp and RoleExp, on the panel
    // GemOpen and Sweep. An award may be handed to the panel by number only if it is a currency.
    BarMoney = 12, DollsMoney = 13, Buckle = 16, VipExp = 17, MazeMoney = 18, RoleExp = 19, VoteTicket = 20,
    // Item has two names for one number, so a switch can't list both as cases. On the panel 21 is
    // MazeSteps.
    Item = 21, EAwardType_Item = 21, EquipFrag = 22, Hero = 23, HeroFrag = 24, PurpleDiamond = 32, WishTicket = 33,
}; };
struct EMoneyPanelResType : Enum { using Enum::Enum; enum {
    Gold = 1, Diamond = 2, Food = 3, Tili = 4, BarCard = 5, Soul = 6, EquipSoul = 7, Arena = 8, Bgz = 9, Legion = 10, Horn = 11,
    BarMoney = 12, DollsMoney = 13, SkillBook = 14, Reset = 15, Buckle = 16, GemOpen = 17, MazeMoney = 18, Sweep = 19, VoteTicket = 20,
    MazeSteps = 21, PurpleDiamond = 32, WishTicket = 33,
}; };
struct EMoneyType : Enum { using Enum::Enum; enum { Gold = 1 }; };
// A numbering of its own, which meets the money panel only at Gold. Food is 2 here and 3 there, so
// passing 3 across unconverted turns Tili into Food.
struct EExchangeType : Enum { using Enum::Enum; enum {
    Gold = 1, Food = 2, Tili = 3, SkillBook = 4, GemOpenHole = 5, DollsMoney = 6, Sweep = 7, BarMoney = 8, WishTicket = 9, VoteTicket = 10,
}; };

// Items. A template id tells what it is: 2041601 is a material (2) of quality 04 and sub type 16, the first of its kind (01).

struct EItemType : Enum { using Enum::Enum; enum { Equip = 1, Material = 2, Box = 3, Key = 4, Gem = 5, Fashion = 6 }; };
// In the id 2041601 the digits 04 are Purple. MaxNum is the last quality, not one past it: a ninth
// quality has to raise it as well.
struct EItemQuality : Enum { using Enum::Enum; enum {
    White = 1, Green = 2, Blue = 3, Purple = 4, Golden = 5, Red = 6, Black = 7, Pink = 8, MaxNum = 8,
}; };
// These are the sub types of materials: the 16 in the id 2041601 is Magnifier.
struct EMaterialType : Enum { using Enum::Enum; enum {
    // 9, 14 and 18 to 20 have no name, so a loop from the first to the last number meets values
    // that no case handles.
    Sweep = 1, GemOpenHole = 2, HeroExpPill = 3, HeroXilian = 4, HeroTupo = 5, HeroQuality = 6, HeroReset = 7, Dessert = 8, ChangeName = 10,
    ScratchTicket = 11, EquipCuilian = 12, OnlySale = 13, HeroSkillBook = 15, Magnifier = 16, UpStarStone = 17, GodLevel = 21, GodStar = 22,
    GodSkill = 23,
}; };
// Just the one kind that is told apart has a name; other numbers still fit into the type.
struct EBoxType : Enum { using Enum::Enum; enum { Selectable = 3 }; };
// EEquipBagTab repeats these six numbers, and EFateType relies on them for its values below 7. A
// change here has to be matched in both.
struct EEquipType : Enum { using Enum::Enum; enum { Weapon = 1, Armor = 2, Mount = 3, Cloak = 4, Book = 5, Magic = 6 }; };
struct EEquipSlotType : Enum { using Enum::Enum; enum { Hero = 1, Bag = 2 }; };
struct EGemShape : Enum { using Enum::Enum; enum { Gold = 1, Water = 2, Wood = 3, Fire = 4, Soli = 5 }; };
// A gem's number is its level, so the levels can be walked from 1 up to and including MaxNum.
struct EGemType : Enum { using Enum::Enum; enum {
    Level1 = 1, Level2 = 2, Level3 = 3, Level4 = 4, Level5 = 5, Level6 = 6, Level7 = 7, Level8 = 8, MaxNum = 8,
}; };
struct EItemGetWayType : Enum { using Enum::Enum; enum {
    GetWay_Pub = 1, GetWay_ShopNormal = 2, GetWay_ShopShenMi = 3, GetWay_ShopHonor = 4, GetWay_ForceAward = 5, GetWay_Yuanzheng = 6,
    GetWay_YuanzhengJiFen = 7, GetWay_Trial = 8, GetWay_Pata = 9, GetWay_PataJiFen = 10, GetWay_PataDiaoluo = 11, GetWay_WorldTask = 12,
    GetWay_WorldNode = 13, GetWay_VipGift = 14, GetWay_ShopWorld = 15, GetWay_WishTurn = 16, GetWay_MazeShop = 17, GetWay_Legionwar = 18,
}; };
struct EGetWayType : Enum { using Enum::Enum; enum { NormalItem = 1, Hero = 2 }; };
struct EBagItemOption : Enum { using Enum::Enum; enum { E_SALE = 1, E_OPEN = 2, E_DOLL = 3, E_MAGNIFIER = 4 }; };
// Counted apart from EExchangeType, although both speak of exchanges: the wish ticket is 6 here
// and 9 there.
struct EBatchType : Enum { using Enum::Enum; enum {
    E_BUY = 1, E_EXCHANGE = 2, E_JIZI = 3, E_MAZEGO = 4, E_BARMONEY = 5, E_WISHTICKET = 6, E_VOTETICKET = 7, E_KINGROAD = 8, E_MutualExchange = 9,
}; };

// Heroes

struct EHeroType : Enum { using Enum::Enum; enum { Force = 1, Intelligence = 2, Tili = 3 }; };
struct ERarityType : Enum { using Enum::Enum; enum { B = 1, A = 2, S = 3 }; };
struct ECountryType : Enum { using Enum::Enum; enum { Wei = 1, Shu = 2, Wu = 3, Qun = 4 }; };
// Qualities are used as bare numbers here; the one name marks the highest.
struct EHeroQuality : Enum { using Enum::Enum; enum { MaxNum = 8 }; };
// The first three agree with EHeroType and ETempleRoomType, so a hero's type can serve as the
// attribute of the same name.
struct EAttrType : Enum { using Enum::Enum; enum {
    Force = 1, Intelligence = 2, Tili = 3, HP = 4, PhysicAttack = 5, PhysicDefend = 6, MagicAttack = 7, MagicDefend = 8, Violent = 9,
    // An array indexed by attribute needs MaxNum + 1 places, that is 15, with place 0 unused.
    Tough = 10, Hit = 11, Dodge = 12, PierceDamage = 13, Block = 14, MaxNum = 14,
}; };
struct EAttrAdditionType : Enum { using Enum::Enum; enum { Fixed = 1, Percent = 2 }; };
// Values 1 to 6 are those of EEquipType, from Weapon to Magic, so 7 is the first number left for a
// hero. A seventh kind of equipment would collide with it.
struct EFateType : Enum { using Enum::Enum; enum { Hero = 7 }; };                        // below: the kind of equipment that the fate binds
struct EUpSatisfyActType : Enum { using Enum::Enum; enum { Normal = 1, Fast = 2 }; };
struct ETempleRoomType : Enum { using Enum::Enum; enum { Force = 1, Intelligence = 2, Tili = 3 }; };
// The same numbers as ETechTab, so a tab can be used as the type and the other way round.
struct ETechType : Enum { using Enum::Enum; enum { Hero = 1, Func = 2, Formation = 3, Parter = 4 }; };
// Not the numbers of EAttrType: HP is 3 here and 4 there.
struct EParterAttrType : Enum { using Enum::Enum; enum { Attack = 1, Defend = 2, HP = 3 }; };
// An id is 4000 plus the number in EParterAttrType: Defend is 2 and its technology 4002. The
// leading 4 is also the number of ETechType::Parter.
struct EParterTechId : Enum { using Enum::Enum; enum { AttackTech = 4001, DefendTech = 4002, HpTech = 4003 }; };
struct EOfficeQuality : Enum { using Enum::Enum; enum { MaxNum = 8 }; };
struct EHeroTabType : Enum { using Enum::Enum; enum { Battle = 1, Entourage = 2, UnUse = 3, UnObtain = 4 }; };       // sections of the hero list
struct E_HeroSelWnd_usefor : Enum { using Enum::Enum; enum { E_SwapEquip = 1, E_Partner = 2, E_SelHero = 3, E_SelChuangong = 4 }; };

// The tavern

struct EBarType : Enum { using Enum::Enum; enum { Normal = 1, High = 2 }; };
// Kind and count can't be worked out from the number. The singles run Normal, Diamond and the tens
// Diamond, Normal, so adding 2 to NormalSingle (1) gives DiamondTen (3), not NormalTen (4).
struct EBarDrawType : Enum { using Enum::Enum; enum { NormalSingle = 1, DiamondSingle = 2, DiamondTen = 3, NormalTen = 4 }; };

// Features that open as the player grows: ids of the table functionUnlock.

struct EFuncType : Enum { using Enum::Enum; enum {
    // The campaign's modes are 1, 14 and 15 here but 1, 2 and 3 in ELevelType, so a mode needs a
    // mapping before its lock can be looked up.
    NormalLevel = 1, Activity = 2, Friends = 3, Chat = 4, DailyTask = 5, Arena = 6, Trial = 7, Tech = 8, Legion = 9, World = 10, Shop = 11, Bgz = 12,
    Rank = 13, EliteLevel = 14, NightmareLevel = 15, Pata = 16, Smelt = 17, HeroRefresh = 18, GemSet = 19, Cuilian = 20, EquipUpStar = 21,
    WorldBoss = 22, FriendsBoss = 23, Fate = 24, God = 25, Maze = 26, CrossServer = 27, MineWar = 28, CrossServerMineWar = 29, HeroSoul = 30,
    // 35, 36 and 39 to 48 have no name here. Look in the table before taking one of them for a new
    // feature, since the ids belong to its rows.
    CrossServerRank = 31, ForKing = 32, LegionDispute = 33, MainTask = 34, Knowledge = 37, Temple = 38, Follower = 49,
}; };
// Imm is 0, so a value that was never set also means Imm.
struct EFunShowTime : Enum { using Enum::Enum; enum { Imm = 0, Home = 1, NoTip = 2 }; };  // when a new feature is announced
// A building's number isn't its feature's: Shop is 7 here and 11 in EFuncType. Arena (6) and Rank
// (13) happen to agree, which can hide a missing conversion in a test.
struct EBuildingType : Enum { using Enum::Enum; enum {
    Pub = 1, Bgz = 2, World = 3, Trial = 4, WaWa = 5, Arena = 6, Shop = 7, Legion = 8, Worship = 9, God = 10, Tech = 11, Smithy = 12, Rank = 13,
    Kuafu = 14, Mail = 15, Home = 16, HeroSoul = 18,
}; };
// The numbers grow with progress, so steps can be compared: a player at 4 has entered the bar but
// not reached FirstBarEnd (5). A step added later gets 10 even if it belongs in the middle, and
// such comparisons would then misplace it.
struct EProcessTracking : Enum { using Enum::Enum; enum {                                // how far a new player has come
    FirstFightEnd = 1, FirstRoleNameEnd = 2, FirstMainCityIn = 3, FirstBarIn = 4, FirstBarEnd = 5, FirstFormationEnd = 6,
    FirstForceLevelStart = 7, FirstForceLevelBeforeEnd = 8, FirstForceLevelEnd = 9,
}; };
// E_MAX has to move with each kind that is added: if it stayed at 22, a loop up to it would skip a
// new kind 23. It is a bound and not a kind, so moving it doesn't renumber anything.
struct ERedPointType : Enum { using Enum::Enum; enum {
    Hero = 1, Bag = 2, Equip = 3, Friend = 4, Legion = 5, Mail = 6, Task = 7, Chat = 8, Arena = 9, Tech = 10, HeroTrial = 11, World = 12,
    GameLevel = 13, Pub = 14, Formation = 15, GodLevelUp = 16, GodStarUp = 17, GodSkillUp = 18, Bgz = 19, HeroSoulHall = 20, Wawaji = 21,
    Shop = 22, E_MAX = 22,
}; };

// Battles as servers and tables tell them

struct EAttackType : Enum { using Enum::Enum; enum { Physic = 1, Magic = 2 }; };
// Fail is 0, so a result used as a condition is true for a win with one, two or three stars. It is
// also the default, so an unset result reads as a defeat.
struct EBattleResult : Enum { using Enum::Enum; enum { Fail = 0, Win1 = 1, Win2 = 2, Win3 = 3 }; };                  // a win's number is its stars
// The cross-server fights are numbered three ways: DanRace is 4 here, 3 in ECSFightType and 2 in
// ECrossServerFightType.
struct EBattleType : Enum { using Enum::Enum; enum {
    Arena = 1, CrossServerMatch = 2, CrossServerCombat = 3, CrossServerDanRace = 4, CrossServerLadder = 5, MineWar = 6, MineWarCrossServer = 7,
    ForKing = 8, MazeExit = 9,
}; };
struct EBarrageDungeonType : Enum { using Enum::Enum; enum { HeroTrial = 1, Tuitu = 2 }; };
struct EBarrageFontColorType : Enum { using Enum::Enum; enum { White = 1, Red = 2 }; };
struct EBarrageFontPos : Enum { using Enum::Enum; enum { Center = 1, Fixed = 2 }; };

// The campaign

struct ELevelType : Enum { using Enum::Enum; enum { Normal = 1, Elite = 2, Nightmare = 3, ELevelMode_Elite = 2, ELevelMode_Nightmare = 3 }; };
struct EForceEnterWay : Enum { using Enum::Enum; enum { Normal = 1, FragWay = 2 }; };

// Tasks. The first three targets are the campaign's modes by their own numbers.

struct ETaskType : Enum { using Enum::Enum; enum { Success = 1, Daily = 2 }; };
// The campaign's modes are one higher than in ELevelType: Elite is 2 there and 3 here.
// ETargetTaskType has them unshifted.
struct EMainTaskType : Enum { using Enum::Enum; enum { BuildingUpgrade = 1, GameLevelNormal = 2, GameLevelElite = 3, RoleLevel = 4, FightValue = 5 }; };
// The numbers 2 to 6 have no name here and may still come in as values.
struct EDailyTaskType : Enum { using Enum::Enum; enum { DailyAward = 1, ExchangeGold = 7, ExchangeFood = 8 }; };
struct ETargetTaskType : Enum { using Enum::Enum; enum {
    GameLevelNormal = 1, GameLevelElite = 2, GameLevelHard = 3, Pata = 4, HeroTrial = 5, HeroHandBook = 6, HeroSoulHall = 7,
}; };
struct ESevenType : Enum { using Enum::Enum; enum { Sign = 1, Charge = 2, Half = 3, Power = 4, Arena = 5, Level = 6, Pata = 7, Star = 8 }; };

// Shops and recharge

struct EShopType : Enum { using Enum::Enum; enum { Normal = 1, Mystery = 2, Honor = 3, Maze = 4, Purple = 5, World = 6, Max = 6 }; };
// Tabs share their numbers with EShopType, but 3 is Honor there and Arena here, and the World shop
// (6) has no tab.
struct EShopTab : Enum { using Enum::Enum; enum { Normal = 1, Mystery = 2, Arena = 3, Maze = 4, Purple = 5 }; };
struct EShopItemState : Enum { using Enum::Enum; enum { Saleout = 1 }; };
struct EVipGoodsType : Enum { using Enum::Enum; enum { Common = 1, Month = 2, Quarter = 3, Limit = 4 }; };

// Activities

struct EActivityType : Enum { using Enum::Enum; enum {
    Vip = 1, Sign = 2, VipDaily = 3, Answer = 4, HeroSummon = 5, Card = 6, LuckCat = 7, Desire = 8, Tili = 9, Upgrade = 10, SigniaCard = 11,
    // E_MAX repeats the last activity, so activity 13 would have to raise it.
    Subject = 12, E_MAX = 12,
}; };
// Separate from EActivityType, with overlapping numbers: 5 is LimitTimeHero here and HeroSummon
// there. A number alone doesn't say which list it belongs to.
struct EGmActivityType : Enum { using Enum::Enum; enum {
    Notice = 1, DoubleDrop = 2, DailyActive = 3, ItemExchange = 4, LimitTimeHero = 5, LimitTimeShop = 6, Fund = 7, FundWelfare = 8,
    RechargeDaily = 9, RechargeDailySum = 10, RechargeDailySingle = 11, RechargeSingle = 12, RechargeSum = 13, ConsumSum = 14,
    ConsumDailySum = 15, LoginDailySum = 16, BarDrawGift = 17, CollectHeroGift = 18, LimitTimeGift = 19,
}; };
// The first three follow ELevelType. After them HeroTrial is 4 and Pata 5, the reverse of
// ETargetTaskType.
struct EActDoubleDropType : Enum { using Enum::Enum; enum { ForceNormal = 1, ForceElite = 2, ForceNightmare = 3, HeroTrial = 4, Pata = 5, Bgz = 6 }; };
struct ESubjectType : Enum { using Enum::Enum; enum { Activity = 1, Common = 2, FirstCharge = 3, MonthCard = 4, LvBu = 5 }; };
struct EActivityConfiType : Enum { using Enum::Enum; enum { Vote = 1, Draw = 2 }; };
// The number names the choice and is not a count: Ten is 2. Code that needs ten votes has to
// translate it. The same holds for the three types below, where Five is also 2.
struct HeroSummonVoteType : Enum { using Enum::Enum; enum { Single = 1, Ten = 2 }; };
struct HeroSummonDrawType : Enum { using Enum::Enum; enum { Single = 1, Ten = 2 }; };
struct ERobTreasureType : Enum { using Enum::Enum; enum { Single = 1, Five = 2 }; };
struct ECrossTurntableType : Enum { using Enum::Enum; enum { Single = 1, Ten = 2 }; };
struct ERuleWeixinType : Enum { using Enum::Enum; enum { CipherBox = 1, Subject = 2 }; };

// Rankings: a kind has the number of its tab where it has one.

struct ERankType : Enum { using Enum::Enum; enum {
    // 1 and 3 are missing because the tabs Arena and HeroBestFV have no kind of this list, and 9
    // to 12 are kinds without a tab.
    FV = 2, Level = 4, GameLevel = 5, Bgz = 6, PataLevel = 7, Legion = 8, HeroSoul = 9, MineWarScore = 10, Recharge = 11, Consume = 12,
}; };
// A loop up to E_MAX passes tabs 1 and 3, for which ERankType has no name, so a tab can't be
// turned into a kind blindly.
struct ERankTab : Enum { using Enum::Enum; enum { Arena = 1, FV = 2, HeroBestFV = 3, Level = 4, GameLevel = 5, Bgz = 6, Pata = 7, Legion = 8, E_MAX = 8 }; };

// Tower and hero trials

struct EPataLayerType : Enum { using Enum::Enum; enum { Fight = 1, Buff = 2, Award = 3 }; };
// Normal is 0, so the state works as a condition that is true during SaoDang.
struct EPataStateType : Enum { using Enum::Enum; enum { Normal = 0, SaoDang = 1 }; };
struct EPataSaoDangStateType : Enum { using Enum::Enum; enum { Brand = 1, Buff = 2, GetAward = 3 }; };
// MaxCount is the last type as well as their count, since they run from 1 without a gap. A loop
// has to include it, and a sixth type has to raise it.
struct ETrialType : Enum { using Enum::Enum; enum { LimitRoundKill = 1, LimitRoundSurvival = 2, ImageFight = 3, NarrowMeet = 4, GoldCopy = 5, MaxCount = 5 }; };
struct ETrialLevel : Enum { using Enum::Enum; enum { Easy = 1, Normal = 2, Difficult = 3, Master = 4, Abyss = 5, Dead = 6, MaxCount = 6 }; };

// The maze. An event's id begins with its kind.

struct EMazeEventType : Enum { using Enum::Enum; enum { Empty = 0, Entry = 1, Exit = 2, Box = 3, Buff = 4, Debuff = 5, NpcFight = 6, Tool = 7 }; };
// Initial is 0, so a state that was never set counts as Initial.
struct EMazeEventState : Enum { using Enum::Enum; enum { Initial = 0, Invisible = 1, Visible = 2, Activate = 3, Offset = 4 }; };
struct EMazeExitEventId : Enum { using Enum::Enum; enum { FightExit = 1, FleeExit = 2 }; };
struct EMazeNpcFightType : Enum { using Enum::Enum; enum { RandNpc = 1, RescueNpc = 2 }; };
// 3 has no name, so these seven tools reach up to 8; size an array by the highest number, not by
// the count.
struct EMazeToolType : Enum { using Enum::Enum; enum { YCWW = 1, PZYY = 2, WZSY = 4, JCTQ = 5, SWCT = 6, FSKL = 7, DZXY = 8 }; };
struct EMazeToolSubType : Enum { using Enum::Enum; enum { Tanlu = 1, OpenGrid = 2, ClearDebuff = 3, ClearObstacle = 4, FlashMove = 5 }; };
struct EMazeStep : Enum { using Enum::Enum; enum { PathDesign = 1, ExitDesign = 2, EventDesign = 3, TestMaze = 4 }; };
// Continues EMazeStep after TestMaze (4) in a type of its own, so 5 has to stay free there.
struct EMazeDesignStep : Enum { using Enum::Enum; enum { Release = 5 }; };               // the published design, after the steps above
struct EMazeForceType : Enum { using Enum::Enum; enum { ForceTest = 1, ForceChallenge = 2 }; };

// The world map

struct EWorldNodeType : Enum { using Enum::Enum; enum { NullNode = 1, MainCity = 2, ResNode = 3, TaskNode = 4, GodDomain = 5, WorldBoss = 6 }; };
struct EWorldSpecialNode : Enum { using Enum::Enum; enum { HorseCar = 1, Face = 2, AwardBox = 3, BgzClue = 4, Shop = 5 }; };
struct EWorldNodeOccupyType : Enum { using Enum::Enum; enum { E_HOLD = 1, E_LOSE = 2 }; };
struct EWorldLogType : Enum { using Enum::Enum; enum { ResNodeOccupy = 1, ResNodeAttacked = 2, TaskComplete = 3 }; };
struct EWorldFaceState : Enum { using Enum::Enum; enum { Start = 1, Going = 2, Win = 3, Fail = 4 }; };
// The sign that beats n is n % 3 + 1: 1 gives 2, 2 gives 3, and 3 gives 1. Changing the order of
// the three would break that rule.
struct EFaceResultType : Enum { using Enum::Enum; enum { Quan = 1, Bu = 2, Jian = 3 }; };                            // each is beaten by the next, the last by the first
struct EWorldBossAwardState : Enum { using Enum::Enum; enum { InCD = 1, OnlyPartInAward = 2, DeadAndPartInAward = 3, HasDone = 4 }; };

// The legion

struct ELegionOffice : Enum { using Enum::Enum; enum { Member = 1, Adviser = 2, Leader = 3 }; };
struct ELegionTechType : Enum { using Enum::Enum; enum {                                 // ids of the legion's technologies
    Legion = 1, Member = 2, LegionBoss = 3, Treasure = 4, DinnerOpen = 5, DinnerGain = 6, Training = 7, Hongbao = 8, Bless = 9,
    LegionBattle = 10, LegionWelfare = 11, LegionDonate = 12, LegionDispute = 13,
}; };
struct ELegionLogType : Enum { using Enum::Enum; enum { Join = 1, Quit = 2, Kick = 3, Leader = 4, Adviser = 5, Donate = 6, Dinner = 7, JoinDinner = 8 }; };
// Only 0 is Locked. PreLevelNotPass is 1, so testing the state as a condition doesn't tell whether
// the boss can be fought; compare with Fighting.
struct ELegionBossState : Enum { using Enum::Enum; enum { Locked = 0, PreLevelNotPass = 1, Fighting = 2, Pass = 3 }; };
struct ELegionTrainState : Enum { using Enum::Enum; enum { Lock = 0, Free = 1, Train = 2 }; };
struct ELegionTrainMode : Enum { using Enum::Enum; enum { Mode1 = 1 }; };
struct ELegionHongbaoType : Enum { using Enum::Enum; enum { SeniorGold = 1, SupreGold = 2, SeniorDiamond = 3, SupreDiamond = 4, Buckle = 5 }; };
// Unopen is 0 and the default, so the state as a condition is true in the other five, EndWar
// included.
struct ELegionWarState : Enum { using Enum::Enum; enum { Unopen = 0, Normal = 1, Apply = 2, BeforeWar = 3, Fighting = 4, EndWar = 5 }; };
struct ELegionWarPointState : Enum { using Enum::Enum; enum { Idle = 1, Normal = 2, Busy = 3 }; };
struct ELegionWarBossState : Enum { using Enum::Enum; enum { Waiting = 1, Coming = 2 }; };
struct ELegionWarLogType : Enum { using Enum::Enum; enum { Self = 1, Buff = 2 }; };
// Starts at 2 because tab 1 in EWarRankTab is Legion, which is not among these kinds. Keeping the
// gap lets a tab from 2 to 5 be used as the kind.
struct ELegionWarRankType : Enum { using Enum::Enum; enum { DKP = 2, Attack = 3, Kills = 4, Defend = 5 }; };         // as EWarRankTab
struct ELegionDisputeType : Enum { using Enum::Enum; enum { Prestige = 1, Distance = 2, LegionRank = 3, PlayerRank = 4, LegionPlayerRank = 5 }; };

// Across servers

struct ECSType : Enum { using Enum::Enum; enum { Maze = 1, Minecross = 2, Crossserver = 3 }; };
struct ECSFightType : Enum { using Enum::Enum; enum { Match = 1, Combat = 2, DanRace = 3 }; };
// With 0 and 1 the state can be used directly as a condition.
struct ECrossServerState : Enum { using Enum::Enum; enum { Unopen = 0, Open = 1 }; };
struct ECrossServerFightType : Enum { using Enum::Enum; enum { Match = 1, DanRace = 2, DanRaceSuccess = 3, DanRaceFail = 4, LadderRace = 5 }; };
// None is 1, not 0, so a state used as a condition is true even without a result. Compare it with
// Win or Fail.
struct ECrossServerDanRaceState : Enum { using Enum::Enum; enum { None = 1, Win = 2, Fail = 3 }; };
struct ECrossServerLogType : Enum { using Enum::Enum; enum { Ladder = 1, DanRace = 2 }; };
// The first three agree with ELegionWarPointState; Protect has no counterpart there.
struct EServerMineState : Enum { using Enum::Enum; enum { Idle = 1, Normal = 2, Busy = 3, Protect = 4 }; };

// Chat, notices, voices

struct EChatType : Enum { using Enum::Enum; enum { EWorld = 1, ELegion = 2, EPrivate = 3, ESystem = 4 }; };
// The same numbers as EChatURLTab, so a tab of that window can be used as the link's type.
struct ELinkType : Enum { using Enum::Enum; enum { Equip = 1, Hero = 2 }; };
struct EScrollNotifyType : Enum { using Enum::Enum; enum { BarHero = 1, LegionHongbao = 2 }; };
// Three of the four are for Tili. A fifth notice has to raise E_MAX, or a loop up to it leaves the
// new one out.
struct EPushType : Enum { using Enum::Enum; enum { E_TILI_GET1 = 1, E_TILI_GET2 = 2, E_TILI_GET3 = 3, E_PUB_FREE = 4, E_MAX = 4 }; };
struct ESoundType : Enum { using Enum::Enum; enum { E_GET = 1, E_CLICK = 2, E_BIGSKILL = 3, E_PROVOKE = 4, E_DIE = 5 }; };
// QQ2 comes after FORUM, so the two QQ entries aren't neighbours and can't be tested as a range.
struct ESocialType : Enum { using Enum::Enum; enum { BaiDu = 1, WeiBo = 2, WeiXin = 3, QQ = 4, FORUM = 5, QQ2 = 6 }; };
struct ETipType : Enum { using Enum::Enum; enum { Hero = 1, Award = 2, Equip = 3, Skill = 4, GodEquipSkill = 5 }; };
struct EChangeBaseInfoType : Enum { using Enum::Enum; enum { E_NAME = 1, E_SEX = 2, E_SIGN = 3, E_CODE = 4, E_LEGION = 5 }; };
struct EStrongType : Enum { using Enum::Enum; enum { Resource = 1, Strong = 2 }; };

// Tabs of windows. E_MAX, Max and MaxNum are the last one, so that loops include it.

struct ESettingTab : Enum { using Enum::Enum; enum { Self = 1, Social = 2, Advice = 3 }; };
struct EHeadTab : Enum { using Enum::Enum; enum { HeadIcon = 1, HeadBorder = 2 }; };
struct ETechTab : Enum { using Enum::Enum; enum { Hero = 1, Func = 2, Formation = 3, Parter = 4 }; };
// All takes 1 and shifts the rest: a tab is EHeroType plus one. Force is 1 there and 2 here, so
// tab - 1 is the hero type, and 0 then means no filter.
struct EHeroTab : Enum { using Enum::Enum; enum { All = 1, Force = 2, Intelligence = 3, Tili = 4 }; };
struct EFriendTab : Enum { using Enum::Enum; enum { FriendList = 1, Jiaohu = 2, Request = 3, Add = 4, Tuijian = 5, Shield = 6 }; };
struct EBagTab : Enum { using Enum::Enum; enum { Equip = 1, Item = 2 }; };
// Not the numbers of EItemType: gems are 5 there and tab 4 here, fashion 6 there and 5 here.
struct EItemTab : Enum { using Enum::Enum; enum { All = 1, GiftBag = 2, Consumables = 3, Gemstone = 4, Fashion = 5 }; };
struct EEquipTab : Enum { using Enum::Enum; enum { All = 1, Wuqi = 2, Mapi = 3, Taozhuang = 4, Suipian = 5 }; };
struct EChatURLTab : Enum { using Enum::Enum; enum { Equip = 1, Hero = 2 }; };
struct EHeroDetailTab : Enum { using Enum::Enum; enum {
    // Max is Partner, the last tab, so a ninth tab has to raise it.
    Detail = 1, Skill = 2, Phase = 3, StarUp = 4, Fate = 5, XiLian = 6, Knowledge = 7, Partner = 8, Max = 8,
}; };
// The same numbers as EEquipType, so a tab can be compared directly with the type of a piece of
// equipment.
struct EEquipBagTab : Enum { using Enum::Enum; enum { Weapon = 1, Armor = 2, Mount = 3, Cloak = 4, Book = 5, Magic = 6 }; };
struct EEquipForgeTab : Enum { using Enum::Enum; enum { Upgrade = 1, Emchant = 2, Cuilian = 3, StarUp = 4, Compose = 5, MaxNum = 5 }; };
struct EDecomposeBagTab : Enum { using Enum::Enum; enum { EquipFrag = 1, Equip = 2 }; };
struct ELegionTabNo : Enum { using Enum::Enum; enum { LegionJoin = 1, LegionCreate = 2, LegionSearch = 3 }; };       // without a legion
struct ELegionTab : Enum { using Enum::Enum; enum { LegionInfo = 1, LegionShenHe = 2, LegionLog = 3 }; };
struct ELegionRedTab : Enum { using Enum::Enum; enum { Send = 1, Gain = 2 }; };
struct ELegionPartLogType : Enum { using Enum::Enum; enum { Party = 1, Bless = 2, LegionWar = 3 }; };
struct EWarRankTab : Enum { using Enum::Enum; enum { Legion = 1, DKP = 2, Attack = 3, Kills = 4, Defend = 5 }; };
struct EWarLogTab : Enum { using Enum::Enum; enum { Self = 1, War = 2 }; };
struct ECSRuneTab : Enum { using Enum::Enum; enum { First = 1, Second = 2, Third = 3, Fourth = 4 }; };
struct EKingRoadTab : Enum { using Enum::Enum; enum { Level = 1, Task = 2, Score = 3, Rank = 4 }; };

// Accounts and channels

struct E_AccountType : Enum { using Enum::Enum; enum { E_USER_NAME = 1, E_MAIL = 2, E_PHONE = 3, E_VISITOR = 4 }; };
struct E_AccountCheckType : Enum { using Enum::Enum; enum {                              // what a verified code leads to
    // E_NONE is 1, so a default value (0) isn't E_NONE and matches none of these cases.
    E_NONE = 1, E_NORMAL_BIND = 2, E_MOBILE_REG = 3, E_MOBILE_UP = 4, E_FINDBACK_PWD = 5, E_NORMAL_MOB_REG = 6,
}; };
struct E_AccountUpPhone : Enum { using Enum::Enum; enum { E_Visitor = 1, E_NAME = 2 }; };
struct ELoginmoudle : Enum { using Enum::Enum; enum {                                    // panels of the account window
    // 10 has no name, so the panels can't be walked as an unbroken range.
    Login = 1, NormalReg = 2, MobileReg = 3, BindMobile = 4, FindbackPwd = 5, InputVery = 6, SetPwd = 7, AcUp = 8, AcUpNormal = 9, AcCenter = 11,
    ChangePwd = 12, MsgPop = 13,
}; };
struct ESubRoleInfoType : Enum { using Enum::Enum; enum { E_CREATE = 1, E_LVUP = 2, E_ENTER_GAME = 3, E_EXIT_GAME = 4, E_GUIDE_OVER = 5 }; };
struct EPlatformType : Enum { using Enum::Enum; enum {
    // 8 has no name: Beta2IOS is 9, not the neighbour of Beta2Android.
    Evaluation = 1, Alpha = 2, Official = 3, TestAndroid = 4, TestiOS = 5, Beta = 6, Beta2Android = 7, Beta2IOS = 9, Beta3 = 10, Android1 = 11,
    Android2 = 12, iOS = 13,
}; };
// Numbers this large suit a lookup by key, not an index into an array.
struct EChannelType : Enum { using Enum::Enum; enum { qo = 60001, appstore = 70001 }; };
