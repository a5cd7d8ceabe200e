namespace Korvo.Core;

/// <summary>Lets a text key be translated where it stands.</summary>
public static class LocalizationStringExtension
{
    public static string Translate(this string key, bool showUnfoundKey = true) =>
        Localization.Text(key, showUnfoundKey);

    /// <summary>The text of a key with these values in its places.</summary>
    public static string Translate(this string key, params object[] values) =>
        Localization.Format(Localization.Text(key), values);
}
