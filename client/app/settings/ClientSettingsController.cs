namespace Korvo.App;

using Korvo.Core.DataProvider;
using Korvo.Logging;

/// <summary>Holds the player's settings and tells everybody of each change.</summary>
[DataRoot("Settings")]
public sealed class ClientSettingsController
{
    readonly ClientSettings _settings = new();

    public event Action<ClientSettingType, SettingsValue> OnSettingsChanged = Apply;

    public int GetValue(ClientSettingType settingType) => _settings.GetValueInt(settingType);
    public bool GetValueBool(ClientSettingType settingType) => _settings.GetValueBool(settingType);
    public float GetValueFloat(ClientSettingType settingType) => _settings.GetValueFloat(settingType);
    public string GetValueString(ClientSettingType settingType) => _settings.GetValueString(settingType);

    /// <summary>An equal value changes nothing and tells nobody, in this form and in those below.</summary>
    public void ChangeSetting(ClientSettingType settingType, string newValue) =>
        Change(settingType, value => value.StringValue != newValue, value => value.StringValue = newValue);

    public void ChangeSetting(ClientSettingType settingType, int newValue) =>
        Change(settingType, value => value.IntValue != newValue, value => value.IntValue = newValue);

    public void ChangeSetting(ClientSettingType settingType, float newValue) =>
        Change(settingType, value => Math.Abs(value.FloatValue - newValue) > 0.001f, value => value.FloatValue = newValue);

    public void ChangeSetting(ClientSettingType settingType, bool newValue) =>
        Change(settingType, value => value.BoolValue != newValue, value => value.BoolValue = newValue);

    void Change(ClientSettingType settingType, Predicate<SettingsValue> differs, Action<SettingsValue> store)
    {
        var value = _settings.GetValue(settingType);
        if (!differs(value)) return;
        store(value);
        OnSettingsChanged?.Invoke(settingType, value);
    }

    static void Apply(ClientSettingType settingType, SettingsValue value)
    {
        if (settingType == ClientSettingType.SendStatistic) OutsideServices.IsStatisticsAllowed = value.BoolValue;
    }
}
