namespace Korvo.Tests.App;

using System.Text.RegularExpressions;
using Korvo.App;
using Korvo.Core;

/// <summary>After a change of the language, no text is left in the old one.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed partial class LanguageChangeTests
{
    const string Settings = "SettingsPopupNode";

    /// <summary>All windows that a message opens, and some others with many names, numbers and times.</summary>
    static IEnumerable<string> Windows =>
        Gallery
            .DirectNodes.Where(node => !node.EndsWith("TestNode", StringComparison.Ordinal))
            .Concat([
                "ItemPopupNode",
                "ProfileScreenView",
                "MapScreenNode",
                "MailDetailsPopupNode",
                "EnchantInfoPopupNode",
            ]);

    [Fact]
    public void Changing_the_language_gives_the_same_texts_as_starting_with_it()
    {
        // The first game is German from the start, so the change has no effect there.
        var germanGame = PlaySession.Late.WithoutWindow with
        {
            Language = "de",
        };
        var englishGame = PlaySession.Late.WithoutWindow;
        var expected = ReadAfterChangeToGerman(germanGame);
        var actual = ReadAfterChangeToGerman(englishGame);
        Assert.Contains("Einstellungen", expected[Settings]);
        Assert.All(actual, window => Assert.Equal(expected[window.Key], window.Value));
    }

    /// <summary>Returns the German texts in the town, in the settings, and in windows that were open before.</summary>
    static Dictionary<string, string[]> ReadAfterChangeToGerman(PlaySession session)
    {
        var texts = new Dictionary<string, string[]>();
        session.Run(game =>
        {
            foreach (string window in Windows)
                Gallery.OpenNode(game, window);
            Gallery.OpenNode(game, Settings);
            game.GetService<ClientSettingsController>()
                .ChangeSetting(ClientSettingType.Language, Localization.GetIndexByLanguage(DeviceLanguage.German));
            game.Wait(1);
            texts[Settings] = TextsWithoutNumbers;
            foreach (string window in Windows)
            {
                Gallery.OpenNode(game, window);
                texts[window] = TextsWithoutNumbers;
            }
        });
        return texts;
    }

    /// <summary>The visible texts with all numbers replaced by 0, because timers go on.</summary>
    static string[] TextsWithoutNumbers => [.. Screen.Texts.Select(text => Number.Replace(text, "0"))];

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Number { get; }

    [Fact]
    public void A_new_player_sees_all_texts_in_the_system_language()
    {
        using var pair = new ClientServerPair(language: "ru");
        var read = new HashSet<string>();
        pair.FrameCompleted += () => read.UnionWith(Screen.Texts);
        pair.Client.Start();
        pair.WaitForTown();
        Assert.Contains("Добро пожаловать в Корво", read);
        Assert.Contains("Кузница", read);
        // The name of the game and its version are the same in every language.
        Assert.DoesNotContain(read, text => text.Replace("Korvo", "").Any(char.IsAsciiLetter) && !text.Contains("v.0"));
    }
}
