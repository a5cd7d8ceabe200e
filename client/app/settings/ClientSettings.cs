/*
 * Keeps one value object per setting in a dictionary, which the constructor fills with defaults
 * and ClientSettingsController then overwrites with the stored entries. The setters go through
 * GetValue, which adds a missing entry, while the typed getters only look. Applying, storing and
 * announcing a change is left to the controller's ChangeSetting.
 */
namespace Korvo.App;

using Korvo.Core;
using Korvo.Extensions;

/// <summary>The stored settings of the player. A new object contains the default values.</summary>
public sealed class ClientSettings
{
    /// <summary>
    /// Written to JSON under this name and read back through the field of the same name in the
    /// controller's StoredSettings, so rename both together.
    /// </summary>
    public Dictionary<ClientSettingType, SettingsValue> DataValues = [];

    /// <summary>
    /// A setting that is not set here, such as StepBattle, has no entry until GetValue adds one.
    /// </summary>
    public ClientSettings()
    {
        SetValueBool(ClientSettingType.FrameRateLimit, true);
        SetValueBool(ClientSettingType.SendStatistic, true);
        SetValueBool(ClientSettingType.PostProcessing, true);
        SetValueInt(ClientSettingType.GraphicsLevel, (int)GraphicLevelTypes.High);
        SetValueBool(ClientSettingType.VSync, false);
        SetValueBool(ClientSettingType.HideDebugInfo, true);
        SetValueBool(ClientSettingType.DebugLowFPS, false);
        // Stored as an index, which the controller turns back into a language. A Belarusian device
        // starts with the index of Russian, and one whose language is not in ALL_LANGUAGES with
        // that of English.
        SetValueInt(
            ClientSettingType.Language,
            Localization.GetIndexByLanguage(GetDefaultLanguage(Localization.SystemLanguage))
        );
        SetValueFloat(ClientSettingType.AudioMaster, 1);
        SetValueFloat(ClientSettingType.AudioSFX, 1);
        SetValueFloat(ClientSettingType.AudioMusic, 1);
        SetValueBool(ClientSettingType.HideDamage, false);
        SetValueString(ClientSettingType.CustomRegion, "");
        SetValueString(ClientSettingType.CustomHostAddress, "ws://127.0.0.1:9095");
    }

    public void SetValueBool(ClientSettingType settingType, bool value) => GetValue(settingType).BoolValue = value;

    public void SetValueInt(ClientSettingType settingType, int value) => GetValue(settingType).IntValue = value;

    public void SetValueFloat(ClientSettingType settingType, float value) => GetValue(settingType).FloatValue = value;

    public void SetValueString(ClientSettingType settingType, string value) =>
        GetValue(settingType).StringValue = value;

    /// <summary>
    /// A missing entry reads as false and is not added, so reading never changes what gets stored.
    /// </summary>
    public bool GetValueBool(ClientSettingType settingType) =>
        DataValues.GetValueOrDefault(settingType)?.BoolValue ?? false;

    public int GetValueInt(ClientSettingType settingType) => DataValues.GetValueOrDefault(settingType)?.IntValue ?? 0;

    public float GetValueFloat(ClientSettingType settingType) =>
        DataValues.GetValueOrDefault(settingType)?.FloatValue ?? 0;

    public string GetValueString(ClientSettingType settingType) =>
        DataValues.GetValueOrDefault(settingType)?.StringValue ?? "";

    /// <summary>Returns the setting. If it does not exist, an empty one is added.</summary>
    public SettingsValue GetValue(ClientSettingType settingType) => DataValues.GetOrAdd(settingType);

    /// <summary>The game's language for a new player, selected by the language of the device.</summary>
    static DeviceLanguage GetDefaultLanguage(DeviceLanguage systemLanguage) =>
        systemLanguage switch
        {
            DeviceLanguage.Belarusian => DeviceLanguage.Russian,
            _ => Localization.ALL_LANGUAGES.ContainsKey(systemLanguage) ? systemLanguage : DeviceLanguage.English,
        };
}
