namespace Korvo.Tests.Content;

using System.Globalization;
using System.Text.RegularExpressions;
using Korvo.Const;
using Korvo.ContentBuilder.Texts;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Tests.Server;
using Korvo.Tests.UI;

/// <summary>
/// The numbers in texts are those of the tables and rules. Where a text can, it takes them from there ("{0}"); all others
/// are held to them here.
/// </summary>
public sealed partial class NumberTests() : ServerTest(BuiltContent.Game)
{
    static readonly string[] Small =
    [
        .. "zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen".Split(' '),
        .. "sixteen seventeen eighteen nineteen".Split(' '),
    ];
    static readonly string[] Tens = "ten twenty thirty forty fifty sixty seventy eighty ninety".Split(' ');

    /// <summary>Texts that name numbers themselves, in every language, and what these must be.</summary>
    Dictionary<string, long[]> Named =>
        new()
        {
            ["battle.speed_1"] = [1],
            ["battle.speed_2"] = [2],
            ["battle.speed_3"] = [3],
            ["clan_form.name_hint"] = [ClanRules.ShortestName, ClanRules.LongestName],
            ["clan_form.tag_hint"] = [ClanRules.ShortestTag, ClanRules.LongestTag],
            ["clans.search_hint"] = [ClanRules.ShortestSearch],
            ["error_clan_description"] = [ClanRules.LongestDescription],
            ["error_clan_minimal_power"] = [0],
            ["error_clan_name"] = [ClanRules.ShortestName, ClanRules.LongestName],
            ["error_clan_tag"] = [ClanRules.ShortestTag, ClanRules.LongestTag],
            ["error_investment_closed"] = [InvestmentRules.Requirement.Value],
            ["pre_battle.speed_1"] = [1],
            ["pre_battle.speed_2"] = [2],
            ["pre_battle.speed_3"] = [3],
            ["quest_star.text"] = [BuiltContent.Game.Rules.HeroStars.Min(star => star.MaxLevel)],
            ["settings.frame_rate"] = [60],
            ["word_barracks.say"] = [HeroLevel(1)],
            ["word_pillows.say"] = [HeroLevel(3)],
            ["word_roof.say"] = [HeroLevel(5)],
        };

    /// <summary>How far heroes can rise with barracks of this level.</summary>
    long HeroLevel(int barracks) =>
        As(Ada, turn => turn.Account.Limits.HeroMaxLevelLimit)
        + BuiltContent
            .Game.Config.HouseUpgrades.Where(level =>
                level.Type == HousesConst.BARRACKS_HOUSE && level.Level < barracks
            )
            .SelectMany(level => level.BuildingUpgradeRewards)
            .Where(gain => gain.Type == BuildingUpdateRewardType.UNIT_MAX_LEVEL)
            .Sum(gain => gain.Value);

    [Fact]
    public void Texts_with_numbers_name_the_true_ones()
    {
        var named = Named;
        var translated = SourceContent.Texts("de").Select(x => x.Key).ToHashSet();
        List<string> problems = [];
        foreach (string language in TextsStep.Languages)
        foreach (var (key, text) in SourceContent.Texts(language))
        {
            var numbers = Digits()
                .Matches(Marks().Replace(text, ""))
                .Select(x => long.Parse(x.Value, CultureInfo.InvariantCulture))
                .ToArray();
            if (named.TryGetValue(key, out long[] real))
            {
                if (real.Except(numbers).Any())
                    problems.Add($"{language} {key} must say {string.Join(" and ", real)}: {text}");
            }
            else if (language == "en" && numbers.Length > 0 && translated.Contains(key))
                problems.Add($"{key} shall take its number from the table (\"{{0}}\"), or stand in this test: {text}");
        }
        Assert.True(problems.Count == 0, string.Join('\n', problems));
    }

    [Fact]
    public void Quests_that_say_in_words_how_often_say_what_is_counted()
    {
        var texts = SourceContent.Texts("en").ToDictionary(x => x.Key, x => x.Text);
        var wrong =
            from quest in BuiltContent.Game.Rules.Quests.Story
            where quest.Target is { RequiredCount: > 1, Type: not QuestTargetType.Unit_rarity }
            let text = texts.GetValueOrDefault(quest.Id + ".text", "")
            let words = InWords(quest.Target.RequiredCount)
            where !text.Contains("{0") && NumberWords().IsMatch(text)
            where !text.Contains(words, StringComparison.OrdinalIgnoreCase)
            select $"{quest.Id} counts to {words}: {text}";
        Assert.Empty(wrong);
    }

    /// <summary>As the texts say it: 130 is "(a) hundred and thirty", 1200 "twelve hundred".</summary>
    static string InWords(long number) =>
        number switch
        {
            < 20 => Small[number],
            < 100 => Tens[number / 10 - 1] + (number % 10 == 0 ? "" : "-" + Small[number % 10]),
            1000 => "thousand",
            _ => (number < 200 ? "" : InWords(number / 100) + " ")
                + "hundred"
                + (number % 100 == 0 ? "" : " and " + InWords(number % 100)),
        };

    /// <summary>What is filled in, and how a text looks.</summary>
    [GeneratedRegex(@"\{[^}]*\}|<[^>]*>|(?<=\d)[.,\u00A0\u202F](?=\d{3})")]
    private static partial Regex Marks();

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Digits();

    [GeneratedRegex(
        @"\b(two|three|four|five|six|seven|eight|nine|ten|eleven|twelve|\w+teen|(twen|thir|for|fif|six|seven|eigh|nine)ty|hundred|thousand)\b",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex NumberWords();
}
