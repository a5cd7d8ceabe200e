/*
 * Compares the numbers in the texts with the game's rules and tables, so that a changed rule fails
 * here until its texts are changed too. CorrectNumbers holds digits and is checked in every
 * language. CorrectWords holds spelled-out numbers and is checked in English only, as are the
 * story quests, whose counts come straight from the quest table. SpellOut and the Format methods
 * turn rule values into the wording that ContainsWords then looks for. The barracks limits also
 * need an account, which the server fixture provides through RunTurn.
 */
namespace Korvo.Tests.Content;

using System.Globalization;
using System.Text.RegularExpressions;
using Korvo.Const;
using Korvo.ContentBuilder.Texts;
using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Tests.Server;
using Korvo.Tests.UI;
using Korvo.UI.Windows;

/// <summary>
/// The numbers in texts must match the tables and rules. If possible, a text takes them from there by a placeholder
/// such as "{0}". All other texts are checked here.
/// </summary>
public sealed partial class NumberTests() : ServerFixture(BuiltContent.Game)
{
    /// <summary>
    /// The index is the number itself, from 0 to 19, so no word may be left out or moved. SpellOut
    /// relies on there being exactly 20 entries.
    /// </summary>
    static readonly string[] Small =
    [
        .. "zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen".Split(' '),
        .. "sixteen seventeen eighteen nineteen".Split(' '),
    ];
    /// <summary>
    /// Starts with "ten" at index 0, which is why SpellOut subtracts 1: 42 gives Tens[3], "forty",
    /// and then "-two". Numbers from 10 to 19 come from Small instead.
    /// </summary>
    static readonly string[] Tens = "ten twenty thirty forty fifty sixty seventy eighty ninety".Split(' ');

    /// <summary>The texts that contain numbers in every language, and the correct numbers.</summary>
    Dictionary<string, long[]> CorrectNumbers =>
        new()
        {
            ["battle.speed_1"] = [1],
            ["battle.speed_2"] = [2],
            ["battle.speed_3"] = [3],
            ["battle_close.again"] = [TimeoutedPopupsConst.BASE_TIMEOUT / 3600],
            ["clan_form.name_hint"] = [ClanRules.MinNameLength, ClanRules.MaxNameLength],
            ["clan_form.tag_hint"] = [ClanRules.MinTagLength, ClanRules.MaxTagLength],
            ["clans.search_hint"] = [ClanRules.MinSearchLength],
            ["error_clan_description"] = [ClanRules.MaxDescriptionLength],
            ["error_clan_minimal_power"] = [0],
            ["error_clan_name"] = [ClanRules.MinNameLength, ClanRules.MaxNameLength],
            ["error_clan_tag"] = [ClanRules.MinTagLength, ClanRules.MaxTagLength],
            ["error_investment_closed"] = [InvestmentRules.Requirement.Value],
            ["friends.search"] = [FriendsScreenView.MinSearchLength],
            ["merge.no_question"] = [TimeoutedPopupsConst.BASE_TIMEOUT / 3600],
            ["pre_battle.speed_1"] = [1],
            ["pre_battle.speed_2"] = [2],
            ["pre_battle.speed_3"] = [3],
            ["quest_first_star.text"] = [Rules.HeroStars.Min(star => star.MaxLevel)],
            ["settings.frame_rate"] = [60],
            ["use_ruby_popup_view.again"] =
            [
                TimeoutedPopupsConst.USE_RUBY_IGNORE_TIMEOUT_THRESHOLD,
                TimeoutedPopupsConst.BASE_TIMEOUT / 3600,
            ],
            ["word_barracks.say"] = [GetMaxHeroLevel(1)],
            ["word_pillows.say"] = [GetMaxHeroLevel(3)],
            ["word_roof.say"] = [GetMaxHeroLevel(5)],
        };

    /// <summary>The texts that spell out a number like the English text, and the correct word.</summary>
    Dictionary<string, string> CorrectWords =>
        new()
        {
            ["account_remove.text"] = SpellOut((long)RegistrationRequests.DeletionDelay.TotalDays),
            ["chest_wood_1.text"] = SpellOut(
                Rules.Shop.Goods.Find(good => good.Record.StoreKey == "chest_wood_1").LimitOfDay
            ),
            ["clan_boss_warning.text"] = SpellOut(Rules.Battle.RoundSeconds / 60),
            ["error_aid_too_many"] = SpellOut(AidRules.MaxRequests),
            ["error_clan_search"] = SpellOut(ClanRules.MinSearchLength),
            ["error_hero_no_star"] = SpellOut(Rules.HeroStars.Max(star => star.Star)),
            ["event_gems.promo"] = FormatFraction(Rules.Shop.Events.Max(shown => shown.MoreGems) / 100f),
            ["ladder.welcome.text"] = SpellOut(Rules.Ladder.CalibrationBattles),
            ["name_validation_result.to_short"] = SpellOut(NameRules.MinLength),
            ["offer_sun.text"] = SpellOut(GetRewardCount("offer_sun") / (7 * 24 * 60)),
            ["perk_arc.text"] = FormatTurnInterval("perk_arc"),
            ["perk_dawn.text"] = FormatFraction(GetEffect("perk_dawn").Amount),
            ["perk_ember.text"] = FormatTurnInterval("perk_ember"),
            ["perk_stand_fast.text"] = FormatFraction(GetEffect("perk_stand_fast").Amount),
            ["perk_veteran.text"] = FormatFraction(GetEffect("perk_veteran").Amount),
            ["pre_battle.triangle"] = FormatFraction(Rules.Battle.Advantage - 1),
            ["quest_boost.text"] = FormatFraction(
                (float)BuiltContent.Game.Config.GetModifierConfig("boost_forge").MathValue
            ),
            ["slot_locked.ring"] = SpellOut(Rules.HeroStars.Find(star => star.Opens == ArtifactSlot.RING).Star),
            ["word_bunks.say"] = SpellOut(GetBarracksLimit(2, BuildingUpdateRewardType.BATTLE_UNIT_LIMIT)),
        };

    /// <summary>
    /// Looks only at the first effect of the perk. If a text describes a later effect, it needs
    /// another lookup, and reordering the effects of a perk changes what is compared.
    /// </summary>
    static PerkEffect GetEffect(string perk) => Rules.Battle.Perks[perk][0];

    /// <summary>The ordinal number in texts such as "every third hit".</summary>
    static string FormatTurnInterval(string perk) =>
        GetEffect(perk).Every == 3 ? "third" : SpellOut(GetEffect(perk).Every) + "th";

    /// <summary>
    /// Turns a share into the name of its nearest unit fraction: 0.25 gives 1 / 0.25 = 4,
    /// "quarter", and 0.3 gives 3.33, rounded to 3, "third". The rounding also absorbs float errors
    /// from differences such as Advantage - 1.
    /// </summary>
    static string FormatFraction(float part) =>
        MathF.Round(1 / part) switch
        {
            2 => "half",
            3 => "third",
            4 => "quarter",
            var parts => SpellOut((long)parts) + "th",
        };

    /// <summary>
    /// The same built tables that the fixture's server is started with, so the texts are compared
    /// with the rules of the built game and not with values made for a test.
    /// </summary>
    static ServerTables Rules => BuiltContent.Game.Tables;

    /// <summary>
    /// Single makes the test fail if the offer has no primary reward or more than one, because then
    /// it would be unclear which count the text means.
    /// </summary>
    static long GetRewardCount(string offer) =>
        Rules.Shop.Offers.Find(x => x.Record.StoreKey == offer).Record.PrimaryReward.Single().Value;

    /// <summary>The highest level that heroes can reach with barracks of this level.</summary>
    long GetMaxHeroLevel(int barracks) => GetBarracksLimit(barracks, BuildingUpdateRewardType.UNIT_MAX_LEVEL);

    /// <summary>The limit with barracks of this level, including the lower limit at the start.</summary>
    long GetBarracksLimit(int reached, BuildingUpdateRewardType limit)
    {
        // The starting limits are not in the house upgrades, so they are read from Ada's account
        // in a turn on the test server. This needs the fixture and is why these methods, and the
        // dictionaries that call them, are not static.
        var first = RunTurn(Ada, turn => turn.Account.Limits);
        // Only two limits are told apart: anything but UNIT_MAX_LEVEL starts from the battle hero
        // limit. A third kind of limit needs its own start here.
        int start = limit == BuildingUpdateRewardType.UNIT_MAX_LEVEL ? first.HeroMaxLevelLimit : first.BattleHeroLimit;
        // Adds up the rewards of the upgrades below the reached level. For level 3 these are the
        // entries with levels 1 and 2; the entry with level 3 itself does not count yet.
        return start
            + BuiltContent
                .Game.Config.HouseUpgrades.Where(level =>
                    level.Type == HousesConst.BARRACKS_HOUSE && level.Level < reached
                )
                .SelectMany(level => level.BuildingUpgradeRewards)
                .Where(gain => gain.Type == limit)
                .Sum(gain => gain.Value);
    }

    [Fact]
    public void Numbers_in_texts_match_the_game_rules()
    {
        // The property builds a new dictionary and runs turns on the server whenever it is read,
        // so it is read once, before the loops.
        var correctNumbers = CorrectNumbers;
        // Only texts for players are translated, for example into German. Texts for testers may contain any numbers.
        var textsForPlayers = SourceContent.GetTexts("de").Select(x => x.Key).ToHashSet();
        // Problems are collected instead of asserted one by one, so a single run lists every text
        // that a changed rule affects.
        List<string> problems = [];
        foreach (string language in TextsStep.Languages)
        foreach (var (key, text) in SourceContent.GetTexts(language))
        {
            // Placeholders and tags go first, so that the 0 in "{0}" or a size in a tag does not
            // count as a number. Separators are removed only between a digit and three more
            // digits: "1,000" becomes 1000, while "1.5" stays two numbers, 1 and 5.
            var numbers = Digits()
                .Matches(PlaceholdersTagsAndSeparators().Replace(text, ""))
                .Select(x => long.Parse(x.Value, CultureInfo.InvariantCulture))
                .ToArray();
            // A listed key is checked in every language. For other keys, only English is searched
            // for digits, and only if the key also exists in German, so a number is not reported
            // again for each translation.
            if (correctNumbers.TryGetValue(key, out long[] expected))
            {
                // Only missing numbers are an error. Further numbers in the text are accepted, and
                // neither their order nor how often they occur matters.
                if (expected.Except(numbers).Any())
                    problems.Add($"{language} {key} must contain {string.Join(" and ", expected)}: {text}");
            }
            else if (language == "en" && numbers.Length > 0 && textsForPlayers.Contains(key))
                problems.Add($"{key} should get its number from a table (\"{{0}}\"), or be added to this test: {text}");
        }
        // The joined text is passed as the message so that it is shown in full, one problem per
        // line.
        Assert.True(problems.Count == 0, string.Join('\n', problems));
    }

    [Fact]
    public void Numbers_written_as_words_match_the_game_rules()
    {
        // Only English is read, because SpellOut and the Format methods produce English words.
        var texts = SourceContent.GetTexts("en").ToDictionary(x => x.Key, x => x.Text);
        List<string> problems = [];
        // The lookup texts[key] throws if a listed text has been renamed or removed, so an
        // outdated key cannot go unnoticed.
        foreach (var (key, words) in CorrectWords)
            if (!ContainsWords(texts[key], words))
                problems.Add($"{key} must say \"{words}\": {texts[key]}");
        Assert.Empty(problems);
    }

    [Fact]
    public void A_quest_that_spells_out_a_number_names_its_target()
    {
        // The quests are matched to their texts by key: the id of the quest followed by ".text".
        var texts = SourceContent.GetTexts("en").ToDictionary(x => x.Key, x => x.Text);
        // Counts the hits as well as the failures. Without it, the test would also pass if the
        // keys no longer matched and every quest was skipped.
        List<string> correct = [];
        List<string> problems = [];
        foreach (var quest in Rules.Quests.Story)
        {
            // If the target is a rarity, its number is only the position in the list of rarities.
            bool hasCount = quest.Target is { RequiredCount: > 1, Type: not QuestTargetType.Unit_rarity };
            // If there is no such text, the variable is null. The check below must therefore come
            // before the first use of it.
            bool hasText = texts.TryGetValue(quest.Id + ".text", out string text);
            if (!hasCount || !hasText)
                continue;

            // The open "{0" covers both "{0}" and forms such as "{0:day|days}". A text without any
            // number word makes no claim about the count and is skipped as well.
            bool getsCountFromTable = text.Contains("{0");
            if (getsCountFromTable || !NumberWords().IsMatch(text))
                continue;

            // The spelled count has to occur somewhere in the text. Other number words beside it
            // are accepted.
            string count = SpellOut(quest.Target.RequiredCount);
            if (ContainsWords(text, count))
                correct.Add(quest.Id);
            else
                problems.Add($"{quest.Id} counts to {count}: {text}");
        }
        Assert.Empty(problems);
        Assert.NotEmpty(correct); // There are such quests, so the test has found their texts.
    }

    /// <summary>
    /// The word boundaries keep "six" from being found in "sixteen". The words go into the pattern
    /// unescaped, which works because the callers pass only letters, spaces and hyphens.
    /// </summary>
    static bool ContainsWords(string text, string words) =>
        Regex.IsMatch(text, $@"\b{words}\b", RegexOptions.IgnoreCase);

    /// <summary>Spells out a number like the texts: 130 is "(a) hundred and thirty", 1200 "twelve hundred".</summary>
    static string SpellOut(long number) =>
        number switch
        {
            < 20 => Small[number],
            < 100 => Tens[number / 10 - 1] + (number % 10 == 0 ? "" : "-" + Small[number % 10]),
            1000 => "thousand",
            _ => (number < 200 ? "" : SpellOut(number / 100) + " ")
                + "hundred"
                + (number % 100 == 0 ? "" : " and " + SpellOut(number % 100)),
        };

    /// <summary>Also matches the separators inside large numbers.</summary>
    [GeneratedRegex(@"\{[^}]*\}|<[^>]*>|(?<=\d)[.,\u00A0\u202F](?=\d{3})")]
    private static partial Regex PlaceholdersTagsAndSeparators();

    /// <summary>
    /// Uses [0-9] and not \d, which in .NET also matches the digits of other scripts; long.Parse
    /// would reject those.
    /// </summary>
    [GeneratedRegex("[0-9]+")]
    private static partial Regex Digits();

    /// <summary>
    /// Leaves out "one", which fits the quest test: it looks only at counts above 1. The endings
    /// "teen" and "ty" cover 13 to 19 and the tens, and "twenty-one" is found by its first part.
    /// </summary>
    [GeneratedRegex(
        @"\b(two|three|four|five|six|seven|eight|nine|ten|eleven|twelve|\w+teen|(twen|thir|for|fif|six|seven|eigh|nine)ty|hundred|thousand)\b",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex NumberWords();
}
