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

    /// <summary>The code of the chosen language.</summary>
    public static string ChosenLanguage(this Dropdown dropdown) => Localization.GetLocalKeyByStringFromSortedDictionary(dropdown.Chosen);

    /// <summary>0 for a field that is empty or holds no number.</summary>
    public static int Number(this TextField field) => int.TryParse(field.Text, out int number) ? number : 0;
}
