namespace Korvo.Core;

using System.Globalization;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// The languages of the game, and all texts in the current one. After a change of language, the caller must load the
/// new texts and raise <see cref="Signals.LocalizationUpdateSignal"/>.
/// </summary>
public static class Localization
{
    public const DeviceLanguage DEFAULT_LANGUAGE = DeviceLanguage.English;

    /// <summary>The supported languages and their codes. The settings store an index of this list.</summary>
    public static readonly OrderedDictionary<DeviceLanguage, string> ALL_LANGUAGES = new()
    {
        [DeviceLanguage.Russian] = "ru_RU",
        [DeviceLanguage.English] = "en_EN",
        [DeviceLanguage.Spanish] = "es_ES",
        [DeviceLanguage.French] = "fr_FR",
        [DeviceLanguage.German] = "de_DE",
        [DeviceLanguage.Portuguese] = "pt_PT",
        [DeviceLanguage.Polish] = "pl_PL",
        [DeviceLanguage.Ukrainian] = "uk_UA",
        [DeviceLanguage.Turkish] = "tr_TR",
        [DeviceLanguage.Czech] = "cs_CZ",
        [DeviceLanguage.Italian] = "it_IT",
        [DeviceLanguage.Korean] = "ko_KR",
    };

    /// <summary>
    /// The abbreviations of language codes. The list is longer than that of the game's languages, because clans can
    /// choose more.
    /// </summary>
    public static readonly OrderedDictionary<string, string> ALL_LANGUAGES_ALIASES = new()
    {
        ["ru_RU"] = "RU",
        ["en_EN"] = "EN",
        ["es_ES"] = "ES",
        ["fr_FR"] = "FR",
        ["de_DE"] = "DE",
        ["pt_PT"] = "PT",
        ["pl_PL"] = "PL",
        ["uk_UA"] = "UA",
        ["tr_TR"] = "TR",
        ["cs_CZ"] = "CZ",
        ["it_IT"] = "IT",
        ["zh-CN"] = "CN",
        ["ko_KR"] = "KR",
    };

    static readonly OrderedDictionary<string, string> _textBd = [];
    static readonly HashSet<string> _reportedKeys = [];

    /// <summary>
    /// The languages and their abbreviations, sorted by their English names and by their codes, for lists. Both are
    /// empty until all texts are loaded.
    /// </summary>
    public static OrderedDictionary<DeviceLanguage, string> SORTED_ALL_LANGUAGES { get; private set; } = [];
    public static OrderedDictionary<string, string> SORTED_ALL_LANGUAGES_ALIASES { get; private set; } = [];

    public static LanguageData CurrentLanguage { get; set; }
    public static LanguageData DefaultLanguage { get; set; }

    /// <summary>
    /// The format of numbers and dates in the game's language. Before the language is set, the format of the device.
    /// </summary>
    public static CultureInfo Culture => CurrentLanguage?.Culture ?? CultureInfo.CurrentCulture;
    public static SpecialReactiveProperty<bool> IsInited { get; } = new(false);

    /// <summary>If true, text keys are shown instead of texts. For developers.</summary>
    public static bool DisableLocalization;

    /// <summary>The language of this device.</summary>
    public static DeviceLanguage SystemLanguage
    {
        get
        {
            string code = SystemInfo.Current.Language.TwoLetterISOLanguageName;
            string name = CultureInfo.GetCultureInfo(code).EnglishName;
            return Enum.TryParse(name, out DeviceLanguage language) ? language : DeviceLanguage.Unknown;
        }
    }

    /// <summary>The abbreviation of a language code. For unknown codes, the first two letters.</summary>
    public static string GetAlias(string languageCode) =>
        ALL_LANGUAGES_ALIASES.GetValueOrDefault(languageCode ?? "")
        ?? string.Concat((languageCode ?? "").Take(2)).ToUpperInvariant();

    public static void Init(DeviceLanguage language)
    {
        DefaultLanguage = new LanguageData(DEFAULT_LANGUAGE, ALL_LANGUAGES[DEFAULT_LANGUAGE]);
        ChangeLanguage(language);
        IsInited.Value = true;
    }

    /// <summary>Changes the language, but not the texts. The caller must load them.</summary>
    public static void ChangeLanguage(DeviceLanguage language)
    {
        if (!ALL_LANGUAGES.ContainsKey(language))
            language = DEFAULT_LANGUAGE;
        CurrentLanguage = new LanguageData(language, ALL_LANGUAGES[language]);
    }

    /// <summary>Loads the texts that are needed during the start.</summary>
    public static void UpdateSystemLocale(string systemLocaleJson) => TryMergeTexts(systemLocaleJson);

    /// <summary>
    /// Loads all texts. If several tables contain a key, the last one is used. Keys that are missing in all tables keep
    /// their old text.
    /// </summary>
    public static void UpdateLocale(string systemLocaleJson, string mainlocaleJson, string editorLocaleJson)
    {
        TryMergeTexts(systemLocaleJson);
        TryMergeTexts(mainlocaleJson);
        TryMergeTexts(editorLocaleJson);

        SORTED_ALL_LANGUAGES = new(ALL_LANGUAGES.OrderBy(entry => entry.Key)); // The enum is in alphabetical order.
        SORTED_ALL_LANGUAGES_ALIASES = new(ALL_LANGUAGES_ALIASES.OrderBy(entry => entry.Key, StringComparer.Ordinal));
    }

    public static void AddKeys(IDictionary<string, string> textBd, string localeJson)
    {
        if (string.IsNullOrEmpty(localeJson))
        {
            VantorLog.LogError(LogCategory.INIT, "Locale json is empty!");
            return;
        }
        foreach (var entry in Json.Read<LocaleData>(localeJson)?.Dict ?? [])
            textBd[entry.Key] = entry.Value;
    }

    /// <summary>
    /// Returns the text of a key. If there is none, logs the key and returns "key  null", with two blanks. If
    /// <paramref name="showUnfoundKey"/> is false, logs nothing and returns "key ", with one blank.
    /// </summary>
    public static string Text(string code, bool showUnfoundKey = true)
    {
        if (DisableLocalization)
            return code;
        if (!string.IsNullOrEmpty(code) && _textBd.TryGetValue(code, out string text))
            return text;
        if (showUnfoundKey && IsInited.Value && !string.IsNullOrEmpty(code) && _reportedKeys.Add(code))
            VantorLog.LogError(LogCategory.UI, $"There is no text \"{code}\"");

        return showUnfoundKey ? $"{code}  null" : $"{code} ";
    }

    public static bool HasText(string code) => !string.IsNullOrEmpty(code) && _textBd.ContainsKey(code);

    /// <summary>
    /// Inserts the values into the text, in the format of the game's language. <see cref="WordForms"/> selects the
    /// right form of words after numbers. Returns invalid texts unchanged.
    /// </summary>
    public static string Format(string pattern, params object[] values)
    {
        try
        {
            return string.Format(new WordForms(Culture), pattern, values);
        }
        catch (FormatException e)
        {
            if (_reportedKeys.Add(pattern))
                VantorLog.LogError(LogCategory.UI, $"The text \"{pattern}\" has invalid placeholders: {e.Message}");
            return pattern;
        }
    }

    /// <summary>Returns the texts of all keys that start with <paramref name="key"/>.</summary>
    public static List<string> GetLocalesWithKey(string key) =>
        [.. _textBd.Where(entry => entry.Key.StartsWith(key, StringComparison.Ordinal)).Select(entry => entry.Value)];

    public static DeviceLanguage GetLanguageByIndex(int index) =>
        index >= 0 && index < ALL_LANGUAGES.Count ? ALL_LANGUAGES.GetAt(index).Key : DEFAULT_LANGUAGE;

    public static int GetIndexByLanguage(DeviceLanguage language) =>
        ALL_LANGUAGES.IndexOf(ALL_LANGUAGES.ContainsKey(language) ? language : DEFAULT_LANGUAGE);

    public static int GetCurrentLanguageIndexFromSortedDictionary() =>
        SORTED_ALL_LANGUAGES.IndexOf(CurrentLanguage.Language);

    /// <summary>Returns the English name of the language with this code; empty if there is none.</summary>
    public static string GetLocalKeyByCodeFromSortedDictionary(string code)
    {
        foreach (var (language, languageCode) in SORTED_ALL_LANGUAGES)
            if (languageCode == code)
                return language.ToString();
        return "";
    }

    /// <summary>Returns the code of the language with this English name; empty if there is none.</summary>
    public static string GetLocalKeyByStringFromSortedDictionary(string value)
    {
        foreach (var (language, languageCode) in SORTED_ALL_LANGUAGES)
            if (language.ToString() == value)
                return languageCode;
        return "";
    }

    // Ignores a damaged table, so that the game can start with the texts of the other tables.
    static void TryMergeTexts(string localeJson)
    {
        try
        {
            AddKeys(_textBd, localeJson);
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.INIT, "Locale table is unreadable: " + e.Message);
        }
    }

    internal static void Reset()
    {
        _textBd.Clear();
        _reportedKeys.Clear();
        SORTED_ALL_LANGUAGES = [];
        SORTED_ALL_LANGUAGES_ALIASES = [];
        DefaultLanguage = null;
        CurrentLanguage = null;
        DisableLocalization = false;
        IsInited.Value = false;
    }
}
