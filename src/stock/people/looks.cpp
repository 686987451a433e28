// The looks by which everybody knows the heroes: a line of words for each. A word stands for itself wherever it comes; what a
// line leaves out is usual for a man, and his clothes have the colour of his kingdom.
#include "base/log.h"
#include "hero.h"
#include "rules/common/motions.h"
#include <algorithm>
#include <vector>

namespace {
// Builds a Look in layers. lookOf finds the unit, rolls for hair and cloth with dice seeded from
// its word, then dresses him with the words of his line in known, or lets stranger draw some where
// there is no such line, and last lays the words of a fashion over that. These words go through
// dress, which splits them, and wear, which asks the lists in turn until one of them has the word.
// So a later word wins over an earlier one for the same field, and what no word names stays as it
// was. The lists of words run parallel to the enums in hero.h and must change with them.
struct Known {
    std::string_view unit, words;
};
}
// clang-format off
static constexpr Known known[] = {
    // Wei
    {"caocao", "crown moustache sly angry smirk longface hooked cloak emperor sword purplecloth"},
    {"dianwei", "loose wildbeard fierce angry snarl square broad scar bare twinhalberds tan huge"},
    {"guojia", "knot calm fine smile slim pale robe scroll bluecloth"},
    {"simayi", "cap goatee sly angry smirk longface hooked cloak robe fan purplecloth"},
    {"xiahoudun", "knot stubble patch angry snarl square armour sabre tan cloak"},
    {"xiahouyuan", "crest moustache keen thick firm armour bow"},
    {"xuchu", "bald stubble round thick snarl fat broad furs hammer huge tan"},
    {"lejin", "helmet stubble fierce thick laugh square small leather sabre tan"},
    {"xuhuang", "scarf fullbeard keen thick square armour axe whitecloth tall"},
    {"xunyu", "gauze calm fine smile longface robe charm whitecloth pale"},
    {"zhangliao", "wings moustache fierce angry longface armour halberd cloak horse"},
    {"zhanghe", "locks moustache keen fine smirk slim armour spear silver pale"},
    {"zhenji", "phoenix gentle fine lips gown flute bluecloth jewel pale"},
    {"yujin", "helmet fullbeard slit straight square wrinkled armour spear greyhair"},
    {"zhangchunhua", "hood sly fine lips gown daggers blackcloth pale"},
    {"caoren", "horns fullbeard keen thick square armour mace silver tall"},
    {"xunyou", "scholar goatee smiling straight smile longface wrinkled robe sword greyhair"},
    {"chengyu", "gauze longbeard slit shaggy longface hooked robe scroll greyhair tall"},
    {"wangyi", "loose fierce angry lips lady leather daggers scar"},
    {"wangyuanji", "locks calm fine lips gown daggers jewel bluecloth"},
    {"zhonghui", "crown sly fine smirk slim armour sword pale silver"},
    {"dengai", "cap stubble worried square wrinkled leather crossbow tan"},
    {"caozhang", "fur fullbeard fierce thick laugh square furs bow blondhair tall"},
    {"caopi", "pearls moustache slit angry longface pale emperor charm blackcloth"},
    {"zhangliaosp", "wings moustache glowing angry longface armour halberd cloak whitecloth goldtrim horse divine"},
    // Shu
    {"liubei", "crown goatee gentle straight smile longface emperor twinswords yellowcloth cloak"},
    {"guanyu", "scarf longbeard slit thick red longface armour glaive cloak tall"},
    {"xushu", "scarf goatee keen straight longface robe sword whitecloth"},
    {"zhangfei", "knot wildbeard round angry snarl square broad dark armour snakespear blackcloth tall"},
    {"pangtong", "straw stubble sly shaggy smirk fat snub tan taoist staff browncloth mole"},
    {"huangyueying", "buns bright fine lips lady leather crossbow auburnhair tan yellowcloth"},
    {"machao", "lion keen angry slim pale armour spear silver whitecloth cloak horse"},
    {"ganfuren", "hood calm worried smile gown roundfan whitecloth mole"},
    {"zhugeliang", "scholar goatee calm fine smile longface pale robe fan whitecloth"},
    {"menghuo", "feathers wildbeard round thick laugh fat broad dark paint furs axe huge"},
    {"huangzhong", "helmet elderbeard keen shaggy wrinkled armour bow whitehair redtone goldcloth"},
    {"weiyan", "horns longbeard fierce angry snarl longface redtone leather sabre blackcloth tall"},
    {"zhurong", "feathers fierce angry lips lady furs javelin auburnhair tan paint redcloth"},
    {"zhaoyun", "wings keen straight slim armour spear silver whitecloth cloak horse"},
    {"guanfeng", "scarf fierce angry lips lady armour glaive blush"},
    {"liaohua", "turban fullbeard keen shaggy wrinkled leather sabre greyhair tan"},
    {"xingcai", "crest bright angry lips lady armour snakespear blackcloth"},
    {"mifuren", "locks gentle worried lips gown roundfan tealcloth pale"},
    {"mizhu", "gauze moustache smiling straight smile fat robe mace goldcloth"},
    {"wangping", "scarf stubble keen thick square tan scar leather javelin"},
    {"liufeng", "knot stubble fierce angry smirk slim tan armour spear"},
    {"zhoucang", "scarf wildbeard round thick laugh square broad dark bare glaive tall"},
    {"leitong", "cap wildbeard fierce thick square tan leather sabre purplecloth"},
    {"huaman", "flowers bright fine laugh lady furs daggers tan pinkcloth paint"},
    {"jiangwei", "band keen straight slim armour spear cloak tealcloth"},
    {"liuchan", "pearls smiling fine smile fat small pale emperor charm yellowcloth blush"},
    {"zhaoyunsp", "wings glowing angry slim pale armour spear goldtrim greencloth cloak horse divine"},
    // Wu
    {"sunquan", "crown forkedbeard bright thick smirk square emperor sword auburnhair cloak"},
    {"sunjian", "turban fullbeard fierce thick square tan armour sabre redcloth cloak tall"},
    {"sunce", "band bright angry laugh square armour spear cloak"},
    {"ganning", "feathers stubble sly angry smirk square tan tattoo bare sabre bluecloth"},
    {"lvmeng", "cap forkedbeard keen thick square leather sabre tealcloth tall"},
    {"luxun", "cap calm fine smile slim pale armour sword silver"},
    {"taishici", "tail longbeard keen thick tan armour twinhalberds tealcloth tall"},
    {"zhouyu", "locks keen fine smile slim pale armour sword whitecloth cloak"},
    {"daqiao", "flowers smiling fine smile gown roundfan redcloth auburnhair blush"},
    {"dingfeng", "fur fullbeard fierce shaggy snarl square bare sabre greyhair tall scars"},
    {"zhangzhao", "gauze elderbeard slit shaggy longface wrinkled robe scroll whitehair"},
    {"huanggai", "bald elderbeard fierce shaggy laugh square scars tan armour mace whitehair tall"},
    {"lusu", "scholar fullbeard smiling straight smile square robe scroll browncloth"},
    {"sunshangxiang", "band bright angry smirk lady armour bow redcloth blush"},
    {"xiaoqiao", "buns bright fine smile lady gown roundfan tealcloth blush pale"},
    {"zhoutai", "knot fullbeard slit angry square scars tan leather sabre tall cloak"},
    {"xusheng", "helmet moustache keen thick square armour spear bluecloth tall"},
    {"lingtong", "tail bright angry smirk slim leather mace redcloth"},
    {"chenwu", "loose stubble fierce thick square dark leather fists tall"},
    {"shixie", "turban elderbeard calm shaggy smile wrinkled tan robe staff greencloth whitehair"},
    {"jiangqin", "scarf moustache sly thick smirk tan leather sabre bluecloth"},
    {"zumao", "turban goatee keen thick armour horn redcloth"},
    {"panzhang", "fur moustache sly angry smirk hooked leather crossbow browncloth"},
    {"sunhao", "pearls fullbeard round angry snarl square pale emperor whip blackcloth"},
    {"zhouyusp", "locks glowing fine smirk slim pale armour charm redcloth cloak goldtrim divine"},
    // None of them
    {"lvbu", "plumes keen angry slim armour halberd cloak horse tall"},
    {"guishenlvbu", "plumes glowing angry snarl pale armour halberd cloak horse tall blackcloth"},
    {"lvbu_2", "plumes fierce angry slim armour halberd cloak horse tall"},
    {"lvbu_3", "plumes glowing angry snarl pale armour halberd cloak horse tall"},
    {"jiaxu", "hood goatee sly fine smirk longface hooked wrinkled robe staff greyhair"},
    {"zuoci", "lotus elderbeard patch shaggy smirk longface taoist charm whitehair"},
    {"pangde", "fur longbeard fierce thick square armour sabre whitecloth tall"},
    {"chengong", "gauze moustache keen worried slim robe scroll greencloth"},
    {"zhangzhongjing", "scarf elderbeard gentle shaggy smile wrinkled robe gourd browncloth greyhair"},
    {"yuji", "lotus gentle fine lips lady taoist charm tealcloth pale jewel"},
    {"caiwenji", "fur gentle worried lips gown zither tealcloth pale"},
    {"diaochan", "flowers gentle fine lips gown roundfan pinkcloth pale jewel"},
    {"huatuo", "knot elderbeard smiling shaggy smile wrinkled robe gourd whitehair whitecloth"},
    {"dongzhuo", "crown fullbeard sly angry laugh fat broad furs sabre huge blackcloth"},
    {"mateng", "lion fullbeard keen thick square wrinkled armour spear horse greyhair"},
    {"gongsunzan", "cap moustache keen angry armour bow silver whitecloth cloak horse"},
    {"wenchou", "crest wildbeard round angry snarl square broad redtone armour spear tall"},
    {"yanliang", "helmet fullbeard fierce thick smirk square armour glaive goldcloth tall"},
    {"yuanshao", "crown fullbeard calm straight longface emperor sword goldcloth cloak"},
    {"zhangjiao", "turban longbeard fierce shaggy longface taoist staff yellowcloth"},
    {"huaxiong", "horns stubble fierce angry snarl square broad tan armour glaive blackcloth tall"},
    {"yuanshu", "pearls moustache sly fine smirk fat emperor sword goldcloth"},
    {"liubiao", "crown elderbeard calm straight smile longface wrinkled robe scroll greyhair"},
    {"lvqiling", "plumes fierce angry lips lady armour halberd redcloth"},
    {"zhanglu", "lotus longbeard calm straight smile fat taoist sword goldcloth"},
    {"zhoushi", "loose sly fine smirk gown roundfan redcloth mole auburnhair"},
    {"dongbai", "buns bright angry smirk lady small gown whip whitehair blackcloth pale"},
    {"dongzhuosp", "horns wildbeard glowing angry snarl fat broad redtone furs sabre huge blackcloth divine"},
    // Troops and others
    {"daobing", "helmet stubble square leather sabre tan"},
    {"daodunbing", "helmet moustache thick square armour shield silver"},
    {"changqiangbing", "helmet keen slim leather spear"},
    {"shuangdaobing", "scarf stubble fierce angry leather twinswords tan redcloth"},
    {"gongjianshou", "scarf keen slim leather bow greencloth"},
    {"touqiangbing", "fur stubble thick square leather javelin dark"},
    {"leigubing", "scarf laugh thick fat leather drum redcloth"},
    {"qiangqibing", "helmet keen thick armour spear horse"},
    {"gongqibing", "fur moustache sly thick tan leather bow horse"},
    {"nubing", "helmet keen straight slim leather crossbow bluecloth"},
    {"wushi", "skull goatee glowing angry dark paint furs staff"},
    {"tengjiabing", "straw fullbeard fierce thick dark leather shield browncloth tall"},
    {"huangjinlishi", "turban stubble fierce thick snarl fat bare fists huge yellowcloth tan"},
    {"wuji", "buns sly fine lips gown roundfan purplecloth tan jewel"},
    {"toushiche", "helmet stubble thick square leather catapult"},
    {"nupao", "scarf moustache keen leather cannon bluecloth"},
    {"muniuliuma", "gauze keen straight slim robe staff whitecloth woodenox"},
    {"piliche", "helmet stubble thick square armour catapult purplecloth"},
    {"kongmingdeng", "scholar calm fine slim pale robe lantern whitecloth"},
    {"xiangbing", "feathers stubble fierce thick dark paint furs javelin elephant"},
    {"wudangfeijun", "scarf keen thick tan paint leather crossbow greencloth"},
    {"liaoyaoshi", "knot goatee calm shaggy wrinkled robe gourd redcloth greyhair"},
    {"gushi", "hood sly fine smirk pale robe charm greencloth"},
    {"daoshi", "lotus goatee calm straight longface taoist sword bluecloth"},
    {"chanshi", "bald calm straight smile fat robe staff goldcloth jewel"},
    {"chengyuanzhi", "turban fullbeard fierce angry snarl square leather sabre yellowcloth tan"},
    {"dengmao", "turban stubble sly angry smirk leather twinswords yellowcloth tan"},
    {"huangjinbing", "turban stubble worried thick leather spear yellowcloth tan"},
    {"shenliubei", "crown goatee glowing straight longface emperor twinswords goldcloth cloak divine"},
    {"laojunshenxiang", "lotus elderbeard calm shaggy smile taoist staff goldskin goldhair goldcloth"},
    {"xiongmaoguai_1", "panda round fat furs fists huge redcloth"},
    {"xiongmaoguai_2", "panda sly fat taoist fists huge bluecloth"},
    {"xiongmaoguai", "panda smiling fat bare fists huge goldcloth"},
    {"nvzhu", "tail bright fine lips lady armour sword redcloth"},
    {"nanzhu", "crown bright straight smile slim armour sword bluecloth cloak"},
    {"xianzi", "phoenix gentle fine lips gown fan whitecloth pale jewel"},
    {"hubenjun", "horns stubble fierce thick square armour halberd silver"},
};
// clang-format on

// The words of each kind, in the order of its values.
static constexpr std::string_view hats[] = {
    "knot",    "crown", "scarf", "scholar", "helmet",   "plumes", "loose", "flowers", "turban", "lotus",
    "pearls",  "wings", "lion",  "horns",   "feathers", "hood",   "straw", "buns",    "bald",   "gauze",
    "phoenix", "tail",  "fur",   "skull",   "panda",    "band",   "locks", "crest",   "cap",    "throne"};
// The position is the value: take casts the index straight to the enum, so a word put in the
// middle shifts all that follow it. "longbeard" stands at 2 and becomes Beard::Long. The spelling
// need not agree with the enum, as "shaven" at 0 stands for Beard::None.
static constexpr std::string_view beards[] = {
    "shaven", "goatee", "longbeard", "fullbeard", "wildbeard", "moustache", "stubble", "forkedbeard", "elderbeard"};
static constexpr std::string_view eyes[] = {
    "keen", "fierce", "slit", "round", "calm", "sly", "gentle", "bright", "smiling", "patch", "glowing"};
static constexpr std::string_view brows[] = {"straight", "angry", "thick", "fine", "shaggy", "worried"};
static constexpr std::string_view mouths[] = {"firm", "smile", "smirk", "snarl", "laugh", "lips"};
static constexpr std::string_view jaws[] = {"oval", "square", "longface", "fat", "slim", "lady"};
// It has to be "straightnose", because "straight" is already a word for the brows. wear takes the
// first list that has a word, so a word that stood in two lists would never reach the second.
static constexpr std::string_view noses[] = {"straightnose", "hooked", "broad", "snub"};
// One field holds the mark, so a face shows one of these at a time: a fashion with "paint" in it
// replaces a scar or a mole.
static constexpr std::string_view marks[] = {"plain", "scar", "scars", "paint", "wrinkled", "mole", "blush", "tattoo", "jewel"};
// "furs" is a dress and "fur" a hat, just as "horn" is held and "horns" are worn. Words are
// compared whole, so the one letter is enough to tell them apart, but a slip in it gives another
// valid word and no warning.
static constexpr std::string_view dresses[] = {"robe", "armour", "leather", "furs", "bare", "gown", "taoist", "emperor"};
static constexpr std::string_view arms[] = {
    "sword", "twinswords", "sabre",   "shield",  "spear", "snakespear", "glaive", "halberd",  "twinhalberds", "axe",      "hammer",
    "mace",  "staff",      "fists",   "daggers", "whip",  "javelin",    "bow",    "crossbow", "fan",          "roundfan", "scroll",
    "gourd", "charm",      "lantern", "zither",  "flute", "horn",       "drum",   "catapult", "cannon"};
// The first word of each list names the value that a fresh Look starts with, so a line needs a
// word here only for somebody who rides, and in the next list only for an uncommon build.
static constexpr std::string_view mounts[] = {"afoot", "horse", "elephant", "woodenox"};
static constexpr std::string_view builds[] = {"common", "tall", "huge", "small"};

namespace {
// A colour has no place in an enum that an index could give, so here the word carries its value
// with it, as 0xRRGGBB for rgb.
struct Dye {
    std::string_view word;
    int color;
};
}
// "fair" is the same colour that lookOf gives everybody to begin with. It changes nothing there,
// but it lets stranger draw the usual skin as one choice among others.
static constexpr Dye skins[] = {{"fair", 0xF2D2AC}, {"tan", 0xDDAA7C},  {"red", 0xB9573C},     {"redtone", 0xCF8458},
                                {"dark", 0xA9744C}, {"pale", 0xF8E2CA}, {"goldskin", 0xD9A94E}};
static constexpr Dye hairs[] = {{"blackhair", 0x1F1B1D},  {"brownhair", 0x3A2A22}, {"greyhair", 0x8A857D}, {"whitehair", 0xD9D4C8},
                                {"auburnhair", 0x6E3420}, {"blondhair", 0x9C7434}, {"goldhair", 0xB07A2C}};
// The endings keep the lists apart: "red" and "redtone" colour the skin, "redcloth" the clothes.
// Somebody without a word from this list keeps the colour that lookOf mixed from his kingdom's.
static constexpr Dye cloths[] = {
    {"whitecloth", 0xD8D2C4}, {"blackcloth", 0x35323A}, {"goldcloth", 0xB8822E},   {"redcloth", 0xA33A28},
    {"bluecloth", 0x3C6E96},  {"greencloth", 0x4A7A4C}, {"purplecloth", 0x5E4272}, {"pinkcloth", 0xC4737C},
    {"tealcloth", 0x3E8078},  {"browncloth", 0x7C5A3C}, {"yellowcloth", 0xC9A04A}};
// Without one of these the trim stays Gold, as lookOf sets it. coatOf compares with that Gold, so
// "silver" can also decide the colour of a horse.
static constexpr Dye trims[] = {{"goldtrim", 0xE8B64C}, {"silver", 0xC9CCC8}};

// Finds the word in a list and turns its index into the enum value. Where the word is missing it
// returns false and leaves kind alone, so that wear can try one list after another on the same
// Look without undoing anything.
template <class Kind, size_t N> static bool take(std::string_view word, const std::string_view (&words)[N], Kind& kind) {
    auto* at = std::find(words, words + N, word);
    if (at == words + N) return false;
    // "helmet" is at index 4 of the hats, and Hat(4) is Hat::Helmet.
    kind = Kind(at - words);
    return true;
}

// The same for colours. The type of the list picks between the two, so wear can call both alike;
// again a word that is not found leaves the colour untouched.
template <size_t N> static bool take(std::string_view word, const Dye (&dyes)[N], Color& color) {
    for (auto& dye : dyes)
        if (dye.word == word) {
            color = rgb(dye.color);
            return true;
        }
    return false;
}

// Puts one word on: true if it meant something, false if no list has it, which is what makes dress
// warn. The words for a cloak and a god are plain switches; no word turns them off again, so a
// fashion can add a cloak but not take one away.
static bool wear(Look& l, std::string_view word) {
    if (word == "cloak") return l.cloak = true;
    if (word == "divine") return l.divine = true;
    // These two lists come apart from the rest because two of their words mean more than one
    // field. "gown" is found as a dress and "lady" as a jaw, and both then make her a lady.
    if (take(word, dresses, l.dress) || take(word, jaws, l.jaw)) {
        if (word == "gown" || word == "lady") {
            l.lady = true;
            // Set after take has run, so that "gown", which by itself names no jaw, gives one too.
            // A jaw word further on in the line would still replace it, while l.lady would stay
            // true. That is how a lady keeps her face when a fashion changes her dress to leather
            // or the emperor's.
            l.jaw = Jaw::Lady;
        }
        return true;
    }
    // || stops at the first list that has the word, so one word sets one field here. If all of
    // them refuse, the result is false and nothing has changed.
    return take(word, hats, l.hat) || take(word, beards, l.beard) || take(word, eyes, l.eyes) || take(word, brows, l.brows) ||
           take(word, mouths, l.mouth) || take(word, noses, l.nose) || take(word, marks, l.mark) || take(word, arms, l.arm) ||
           take(word, mounts, l.mount) || take(word, builds, l.build) || take(word, skins, l.skin) || take(word, hairs, l.hair) ||
           take(word, cloths, l.cloth) || take(word, trims, l.trim);
}

// Puts on a row of words parted by spaces, from left to right. It adds to what look already has
// and clears nothing, so it can be called again for the next layer. No words at all change
// nothing.
static void dress(Look& look, std::string_view words) {
    while (!words.empty()) {
        // find gives npos for the last word, and min turns that into the length of what is left.
        // For "crown sly", end is 5 and six characters go; then end is 3 and min keeps
        // remove_prefix from going past the end.
        size_t end = std::min(words.find(' '), words.size());
        // end is 0 where two spaces meet or the text begins with one; such an empty word is passed
        // over without a warning. An unknown word is reported and skipped, and the ones after it
        // still count.
        if (end && !wear(look, words.substr(0, end))) echoError("warning: nobody knows how to wear " + std::string(words.substr(0, end)));
        words.remove_prefix(std::min(end + 1, words.size()));
    }
}

Color kingdomColor(int kingdom) {
    constexpr Color colors[] = {rgb(0x2D5B8A), rgb(0x2F7D5B), rgb(0xA8321F), rgb(0x6A4A7C)};
    // The mask keeps the index within the four colours whatever comes in: 3 is the colour of those
    // without a kingdom, and 4 would come round to 0.
    return colors[kingdom & 3];
}

// Somebody whom nobody knows: the text that names him decides.
static void stranger(Look& look, Dice& dice) {
    // Draws one of the choices and puts on all its words. Each call takes one number from the
    // dice, so a call added or moved changes what the later ones draw, and with it the looks of
    // strangers.
    auto any = [&](std::initializer_list<std::string_view> choices) { dress(look, choices.begin()[dice.below(int(choices.size()))]); };
    // One stranger in five is a lady. Each of her outfits holds "gown" or "lady", which is what
    // sets l.lady and her jaw in wear; an outfit without either would leave her a man's face. She
    // returns early, before the beards and jaws are drawn.
    if (dice.chance(0.2)) {
        any({"flowers gown roundfan", "phoenix gown flute", "tail lady leather sword", "buns gown roundfan"});
        any({"gentle", "bright", "sly"});
        dress(look, "fine lips pale");
        return;
    }
    // Hat, dress and weapon are drawn together so that they suit each other; the face is then
    // drawn feature by feature. No cloth is drawn, so the colour stays the one mixed in lookOf.
    any({"helmet armour spear", "helmet leather sabre", "scarf leather spear", "wings armour glaive", "scholar robe fan",
         "gauze robe scroll", "knot robe sword", "crown robe sword", "fur leather bow"});
    // A word that stands twice is drawn twice as often: two in seven of these men are shaven, and
    // two in five have fair skin further down.
    any({"shaven", "shaven", "goatee", "fullbeard", "moustache", "stubble", "longbeard"});
    any({"keen", "fierce", "calm", "sly", "slit", "round"});
    any({"straight", "angry", "thick", "worried"});
    any({"oval", "square", "longface", "slim", "fat"});
    any({"firm", "smile", "smirk"});
    any({"fair", "fair", "tan", "pale", "dark"});
}

// A series of fashions shares a hat and a colour, so that it is known in the smallest picture.
namespace {
// The words go on top of everyday looks, so they name just what the series shares. Weapon, face
// and build are left out and stay the hero's own.
struct Series {
    std::string_view words;
    // Numbers made of the unit's id and one more digit: 10021 is 1002 and 1.
    std::vector<int> avatars;
};
}
static const Series fashions[] = {
    {"straw browncloth leather", {10021, 20041, 30071, 40071}},                  // 高手
    {"feathers tealcloth goldtrim cloak paint", {10031, 20021, 30031, 40041}},   // 圣兽
    {"lotus bluecloth silver cloak", {10041, 20141, 30041}},                     // 凌云
    {"hood bluecloth silver cloak", {40031}},                                    // and he who wears the lotus every day
    {"lion redcloth goldtrim furs cloak", {10051, 20091, 30081, 40011}},         // 年兽
    {"horns goldcloth goldtrim armour cloak", {10071, 21011, 30021, 40131}},     // 扬名
    {"loose whitehair purplecloth silver cloak", {10131, 20061, 30061, 40021}},  // 岁月
    {"throne redcloth goldtrim emperor cloak", {11011, 21021, 31011}},           // 君临
    {"phoenix redcloth goldtrim emperor cloak", {41011}},                        // and the lady among them
    {"pearls whitecloth goldtrim cloak", {40012}},                               // 天下无双
    {"horns whitehair paint blackcloth cloak", {40013}},                         // 鬼神
};

// Picks the coat from what the rider wears, and so has to see him in everyday clothes. It runs for
// those on foot as well, where it gives the colour of a horse they do not have.
static Color coatOf(const Look& l) {
    if (l.mount == Mount::WoodenOx) return rgb(0xB08048);
    if (l.mount == Mount::Elephant) return rgb(0x8C8A8C);
    // The first match wins, so the order matters. "plumes halberd horse tall" is red by the first
    // test; "wings halberd horse" without "tall" fails that one and gets the light coat; a rider
    // in a helmet with the usual trim comes down to brown. The last colour is left for a trim
    // other than Gold.
    return l.arm == Arm::Halberd && l.build == Build::Tall                 ? rgb(0xA83A22)
           : l.hat == Hat::Wings || l.hat == Hat::Lion || l.cloth.r > 0.8f ? rgb(0xE8E0D0)
           : l.trim == Gold                                                ? rgb(0x6A4630)
                                                                           : rgb(0x4A4444);
}

// Gives a look for any text. Where unitOf finds no unit the text itself is the word to look up,
// the kingdom is 3 and, unless known has that very text, stranger decides.
Look lookOf(std::string_view hero) {
    int unit = unitOf(hero), number = 0;
    std::string_view word = unit ? wordOf(unit) : hero;
    // Just the digits after the last slash count, so numbers in the names of folders do no harm.
    // Without a slash rfind gives npos, and npos + 1 is 0, which takes the whole text.
    for (char c : hero.substr(hero.rfind('/') + 1))
        if (c >= '0' && c <= '9') number = number * 10 + c - '0';
    if (number < 10) number += unit * 10;  // "character_dianwei_1" wears what "10021" does
    // Seeded with the word and not with hero: an id and a path that lead to the same unit roll the
    // same dice and so look the same.
    Dice dice(hashOf(word));
    Look look;
    // Units from 1000 to 4999 carry their kingdom in the first digit: 2002 / 1000 - 1 is 1, Shu.
    // Any other unit, and 0, belongs to none.
    look.kingdom = unit >= 1000 && unit < 5000 ? unit / 1000 - 1 : 3;
    look.skin = rgb(0xF2D2AC);
    // Hair and cloth are rolled for known heroes too, and show wherever their line names no
    // colour. The rolls come before those of stranger from the same dice, so one more here would
    // change the strangers as well.
    look.hair = mix(rgb(0x1D1A1C), rgb(0x33261F), dice.in(0, 1));
    look.cloth = mix(kingdomColor(look.kingdom), dice.chance(0.5) ? Ink : Silk, dice.in(0, 0.3));
    look.trim = Gold;
    // Goes by the unit's word. A unit that has one but no line in known is dressed by stranger
    // too, within the colours of its kingdom.
    auto* who = std::ranges::find(known, word, &Known::unit);
    if (who != std::end(known)) dress(look, who->words);
    else stranger(look, dice);
    // Must stay above the fashions. These change hat, cloth and trim, which coatOf reads, so that
    // a fashion with "lion" would otherwise turn a brown horse light.
    look.coat = coatOf(look);
    for (auto& series : fashions) {
        // Somebody without a number gets his unit times ten, which matches no series since none of
        // the avatars ends in 0. The unit is compared as well, for an avatar that is a unit in its
        // own right.
        if (std::ranges::none_of(series.avatars, [&](int avatar) { return avatar == number || avatar == unit; })) continue;
        // For 10021 the words "straw browncloth leather" replace the loose hair, the cloth and the
        // bare chest of "dianwei", while his twin halberds, beard and huge build stay.
        dress(look, series.words);
        look.fashion = true;
    }
    return look;
}
