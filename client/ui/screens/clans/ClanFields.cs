namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Fields that the forms and the search of clans share.</summary>
static class ClanFields
{
    /// <summary>All languages, by their names; the game's own is chosen.</summary>
    public static void SetLanguages(this Dropdown dropdown)
    {
        dropdown.Options = [.. Localization.SORTED_ALL_LANGUAGES.Keys.Select(language => language.ToString())];
        dropdown.Value = Localization.GetCurrentLanguageIndexFromSortedDictionary();
    }

    /// <summary>A clan may speak a language that the game does not list; its code becomes one more option.</summary>
    public static void ChooseLanguage(this Dropdown dropdown, string code)
    {
        string name = Localization.GetLocalKeyByCodeFromSortedDictionary(code);
        if (name == "")
            name = code ?? "";
        if (!dropdown.Options.Contains(name))
            dropdown.Options = [.. dropdown.Options, name];
        dropdown.Value = Array.IndexOf(dropdown.Options, name);
    }

    /// <summary>The code of the chosen language.</summary>
    public static string ChosenLanguage(this Dropdown dropdown) =>
        Localization.GetLocalKeyByStringFromSortedDictionary(dropdown.Chosen) is { Length: > 0 } code
            ? code
            : dropdown.Chosen;

    /// <summary>0 for a field that is empty or holds no number.</summary>
    public static int Number(this TextField field) => int.TryParse(field.Text, out int number) ? number : 0;
}
