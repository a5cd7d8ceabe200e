namespace Korvo.Core;

public static class LocalizationStringExtension
{
    public static string Translate(this string key, bool showUnfoundKey = true) =>
        Localization.Text(key, showUnfoundKey);

    /// <summary>Returns the text of a key, with the values inserted.</summary>
    public static string Translate(this string key, params object[] values) =>
        Localization.Format(Localization.Text(key), values);
}
