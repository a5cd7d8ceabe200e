namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>
/// Opens the web page of the help desk. It is in Russian if this is the player's language, otherwise in English.
/// </summary>
public sealed class HelpshiftLink : Component
{
    const string Fallback = "en";

    SpecialReactiveProperty<GameConfig> _gameConfig;

    [Inject]
    void Construct(SpecialReactiveProperty<GameConfig> gameConfig) => _gameConfig = gameConfig;

    public void OpenHelpshift()
    {
        Device.OpenUrl((_gameConfig.Value.HelpshiftUrl ?? "").Replace("{0}", LanguageCode()));
        VantorLog.PrecreatedLogs.SendHelpshiftOpen();
    }

    /// <summary>Russian if this is the player's language, otherwise English.</summary>
    static string LanguageCode()
    {
        if (Localization.CurrentLanguage is { Language: DeviceLanguage.Russian } russian)
            return russian.LanguageCode[..2];
        if (Localization.ALL_LANGUAGES.TryGetValue(DeviceLanguage.English, out string english))
            return english[..2];
        VantorLog.LogError(LogCategory.HARDWARE, "English localization not found");
        return Fallback;
    }
}
