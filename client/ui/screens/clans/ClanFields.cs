namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Extensions for the fields in the forms and the search of clans.</summary>
static class ClanFields
{
    /// <summary>Lists all languages, each under its own name, and selects the current language of the game.</summary>
    public static void SetLanguages(this Dropdown dropdown)
    {
        dropdown.Options =
        [
            .. Localization.SORTED_ALL_LANGUAGES.Keys.Select(language => GetLanguageName($"{language}")),
        ];
        dropdown.Value = Localization.GetCurrentLanguageIndexFromSortedDictionary();
    }

    /// <summary>Selects a language by its code. One that the game does not support is added to the list.</summary>
    public static void SelectLanguage(this Dropdown dropdown, string code)
    {
        string language = Localization.GetLocalKeyByCodeFromSortedDictionary(code);
        bool isSupported = language != "";
        string name = isSupported ? GetLanguageName(language) : code ?? "";
        if (!dropdown.Options.Contains(name))
            dropdown.Options = [.. dropdown.Options, name];
        dropdown.Value = Array.IndexOf(dropdown.Options, name);
    }

    /// <summary>The code of the selected language.</summary>
    public static string GetSelectedLanguage(this Dropdown dropdown)
    {
        var language = Localization.SORTED_ALL_LANGUAGES.Keys.ElementAtOrDefault(dropdown.Value);
        string code = Localization.GetLocalKeyByStringFromSortedDictionary($"{language}");
        bool isSupported = code != "";
        return isSupported ? code : dropdown.SelectedText; // SelectLanguage lists other languages by their code.
    }

    static string GetLanguageName(string language) =>
        $"settings_screen_view.language.{language.ToLowerInvariant()}".Translate();

    /// <summary>Lets the player type only digits. The field passes each character as a string.</summary>
    public static void AllowOnlyDigits(this TextField field) =>
        field.Allows = character => char.IsAsciiDigit(character[0]);

    /// <summary>The number in the field; 0 if it is empty or contains no number.</summary>
    public static int GetNumber(this TextField field) => int.TryParse(field.Text, out int number) ? number : 0;
}
