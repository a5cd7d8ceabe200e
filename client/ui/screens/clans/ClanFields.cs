namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Fields that the forms and the search of clans share.</summary>
static class ClanFields
{
    /// <summary>All languages, each by the name that it gives itself; the game's own is chosen.</summary>
    public static void SetLanguages(this Dropdown dropdown)
    {
        dropdown.Options = [.. Localization.SORTED_ALL_LANGUAGES.Keys.Select(language => NameOf($"{language}"))];
        dropdown.Value = Localization.GetCurrentLanguageIndexFromSortedDictionary();
    }

    /// <summary>A clan may speak a language that the game does not list; its code becomes one more option.</summary>
    public static void ChooseLanguage(this Dropdown dropdown, string code)
    {
        string language = Localization.GetLocalKeyByCodeFromSortedDictionary(code);
        string name = language == "" ? code ?? "" : NameOf(language);
        if (!dropdown.Options.Contains(name))
            dropdown.Options = [.. dropdown.Options, name];
        dropdown.Value = Array.IndexOf(dropdown.Options, name);
    }

    /// <summary>The code of the chosen language.</summary>
    public static string ChosenLanguage(this Dropdown dropdown)
    {
        var language = Localization.SORTED_ALL_LANGUAGES.Keys.ElementAtOrDefault(dropdown.Value);
        string code = Localization.GetLocalKeyByStringFromSortedDictionary($"{language}");
        return code == "" ? dropdown.Chosen : code;
    }

    static string NameOf(string language) => $"settings_screen_view.language.{language.ToLowerInvariant()}".Translate();

    /// <summary>0 for a field that is empty or holds no number.</summary>
    public static int Number(this TextField field) => int.TryParse(field.Text, out int number) ? number : 0;
}
