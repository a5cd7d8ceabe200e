namespace Korvo.App;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>The player's settings. A change is applied and stored at once, before other code is notified.</summary>
[DataRoot("Settings")]
public sealed class ClientSettingsController(
    GameMessenger gameMessenger,
    UIMessenger uiMessenger,
    HostController hostController,
    TaskFactory taskFactory,
    PlayerPublicDataController playerPublicData,
    Player player
) : IInitializable, IDisposable
{
    const int FullFrameRate = 60;
    const int LowFrameRate = 31;
    const int DebugFrameRate = 6;
    const string SETTINGS_CHANGED = "SettingsChanged";
    const string SOCIAL_PLATFORMS_UPDATED = "SocialPlatformsUpdated";

    ClientSettings _settings = new();
    IDisposable _languageChange;

    event Action<ClientSettingType, SettingsValue> OnSettingsChanged;

    public Action Inited { get; set; }
    public bool IsInited { get; private set; }

    // ---- reading ----

    public int GetValue(ClientSettingType settingType) => _settings.GetValueInt(settingType);

    public bool GetValueBool(ClientSettingType settingType) => _settings.GetValueBool(settingType);

    public float GetValueFloat(ClientSettingType settingType) => _settings.GetValueFloat(settingType);

    public string GetValueString(ClientSettingType settingType) => _settings.GetValueString(settingType);

    public GraphicLevelTypes GraphicLevel => (GraphicLevelTypes)GetValue(ClientSettingType.GraphicsLevel);
    public string GraphicLevelLocalized => GraphicLevelKey.Translate();

    public DeviceLanguage CurrentLocalization => Localization.GetLanguageByIndex(GetValue(ClientSettingType.Language));

    /// <summary>The key of the current language's name.</summary>
    public string LocalizationLocal => $"settings_screen_view.language.{CurrentLocalization}".ToLowerInvariant();

    public SpecialReactiveProperty<string> Region => hostController.CurrentConnectData?.Region;
    public List<HostController.RegionData> RegionList => hostController.DEV_REGION_LIST;
    public string CustomHostAddress => GetValueString(ClientSettingType.CustomHostAddress);

    public bool AppleLogin => IsLinked(AuthorizationMethods.APPLE);
    public bool GoogleLogin => IsLinked(AuthorizationMethods.GOOGLE);
    public bool VKLogin => IsLinked(AuthorizationMethods.VK);
    public bool DornhaltLogin => IsLinked(AuthorizationMethods.PLATFORM);
    public bool FacebookLogin => IsLinked(AuthorizationMethods.FACEBOOK);

    [Unused]
    public bool SteamLogin => IsLinked(AuthorizationMethods.STEAM);

    /// <summary>Whether the player is more than a guest: an account is linked. Steam does not count.</summary>
    public bool IsLogin => AppleLogin || GoogleLogin || VKLogin || DornhaltLogin || FacebookLogin;

    string GraphicLevelKey =>
        GraphicLevel switch
        {
            GraphicLevelTypes.Low => "graphics_level_low",
            GraphicLevelTypes.Medium => "graphics_level_medium",
            GraphicLevelTypes.High => "graphics_level_high",
            _ => "graphics_level_energy_saving",
        };

    bool IsLinked(AuthorizationMethods method) =>
        playerPublicData.GetOwnPlayerPublicData()?.authorizationMethods?.Contains(method) ?? false;

    // ---- changing ----

    /// <summary>Changes a setting. Raises an event if the new value is different.</summary>
    public void ChangeSetting(ClientSettingType settingType, string newValue) =>
        ChangeSetting(settingType, value => value.StringValue != newValue, value => value.StringValue = newValue);

    public void ChangeSetting(ClientSettingType settingType, int newValue) =>
        ChangeSetting(settingType, value => value.IntValue != newValue, value => value.IntValue = newValue);

    public void ChangeSetting(ClientSettingType settingType, float newValue) =>
        ChangeSetting(
            settingType,
            value => Math.Abs(value.FloatValue - newValue) > 0.001f,
            value => value.FloatValue = newValue
        );

    public void ChangeSetting(ClientSettingType settingType, bool newValue) =>
        ChangeSetting(settingType, value => value.BoolValue != newValue, value => value.BoolValue = newValue);

    void ChangeSetting(ClientSettingType settingType, Predicate<SettingsValue> differs, Action<SettingsValue> store)
    {
        var value = _settings.GetValue(settingType);
        if (!differs(value))
            return;
        store(value);
        OnSettingsChanged?.Invoke(settingType, value);
    }

    /// <summary>
    /// Subscribes to changes of all settings, and immediately calls the handler for one of them. For a handler that
    /// must not be called yet, use <see cref="AddSettingsHandler"/>.
    /// </summary>
    /// <param name="settingType">The setting for the immediate call. It does not filter the later ones.</param>
    public void SubscribeOnSettings(
        ClientSettingType settingType,
        Action<ClientSettingType, SettingsValue> changeAction
    )
    {
        if (changeAction == null)
            return;
        OnSettingsChanged += changeAction;
        changeAction(settingType, _settings.GetValue(settingType));
    }

    public void UnsubscribeOnSettings(Action<ClientSettingType, SettingsValue> changeAction) =>
        OnSettingsChanged -= changeAction;

    public void AddSettingsHandler(Action<ClientSettingType, SettingsValue> changeSettingsHandler) =>
        OnSettingsChanged += changeSettingsHandler;

    public void RemoveSettingsHandler(Action<ClientSettingType, SettingsValue> changeSettingsHandler) =>
        OnSettingsChanged -= changeSettingsHandler;

    // ---- lifecycle ----

    public void Initialize()
    {
        // Goes first, so that each setting is already applied when the other handlers are called.
        OnSettingsChanged = ApplyAndStore + OnSettingsChanged;
        LoadLocalSettings();
        IsInited = true;
        player.IsInited.Subscribe(SubscribeToOwnAccount); // The settings also show the linked accounts.
        Inited?.Invoke();
    }

    public void Dispose()
    {
        _languageChange?.Dispose();
        player.IsInited.Unsubscribe(SubscribeToOwnAccount);
        playerPublicData.UnsubscribeOnPlayerDataUpdate(playerPublicData.OwnPlayerId, OnAccountUpdated);
    }

    /// <summary>
    /// Applies the volumes by reporting them as changed. Called when the audio system is ready.
    /// </summary>
    public void ApplyAudioSettings()
    {
        RaiseChanged(ClientSettingType.AudioMaster);
        RaiseChanged(ClientSettingType.AudioMusic);
        RaiseChanged(ClientSettingType.AudioSFX);

        void RaiseChanged(ClientSettingType type) => OnSettingsChanged(type, _settings.GetValue(type));
    }

    /// <summary>
    /// Loads the stored settings again, or the default values if they were deleted. Applies them, but calls no other
    /// handlers.
    /// </summary>
    public void ReloadLocalSettings() => LoadLocalSettings();

    void LoadLocalSettings()
    {
        _settings = new();
        if (Json.ReadOrNull<StoredSettings>(Prefs.GetString(PlayerPrefsConst.CLIENT_SETTINGS)) is { } stored)
        {
            foreach (var (name, value) in stored.DataValues)
                if (value != null && Enum.TryParse(name, out ClientSettingType type) && Enum.IsDefined(type))
                    _settings.DataValues[type] = value;
            if (!Enum.IsDefined(GraphicLevel) || GraphicLevel == GraphicLevelTypes.Count)
                _settings.SetValueInt(ClientSettingType.GraphicsLevel, (int)GraphicLevelTypes.High);
        }

        // Also stores the default values of new settings.
        foreach (var (type, value) in _settings.DataValues.ToArray())
            ApplyAndStore(type, value);
    }

    int GetFrameRate()
    {
        if (GetValueBool(ClientSettingType.DebugLowFPS))
            return DebugFrameRate;
        // In spite of its name, the setting selects the higher limit. The player knows it as "Smooth motion".
        return GetValueBool(ClientSettingType.FrameRateLimit) ? FullFrameRate : LowFrameRate;
    }

    void ApplyAndStore(ClientSettingType settingType, SettingsValue value)
    {
        Apply(settingType, value);
        Prefs.Set(PlayerPrefsConst.CLIENT_SETTINGS, Json.Write(_settings));
        uiMessenger.Raise(SETTINGS_CHANGED);
    }

    void Apply(ClientSettingType settingType, SettingsValue value)
    {
        switch (settingType)
        {
            case ClientSettingType.FrameRateLimit or ClientSettingType.DebugLowFPS:
                Device.MaxFrameRate = GetFrameRate();
                break;
            case ClientSettingType.GraphicsLevel:
                Device.Quality = value.IntValue;
                break;
            case ClientSettingType.VSync:
                Device.VSync = value.BoolValue;
                break;
            case ClientSettingType.SendStatistic:
                OutsideServices.IsStatisticsAllowed = value.BoolValue;
                VantorLog.GetLogic(typeof(LogLogicQuibrelLog))?.ChangeMute(!value.BoolValue);
                break;
            // Ignores the language and the volumes during the start. They are applied when texts and sounds are loaded.
            case ClientSettingType.Language when IsInited:
                ChangeLanguage();
                break;
            case ClientSettingType.AudioMaster when IsInited:
                Mixer.SetVolume("bus:/", value.FloatValue);
                break;
            case ClientSettingType.AudioMusic when IsInited:
                Mixer.SetVolume("vca:/MUSIC", value.FloatValue);
                break;
            case ClientSettingType.AudioSFX when IsInited:
                Mixer.SetVolume("vca:/UI SFX", value.FloatValue);
                break;
        }
    }

    void ChangeLanguage()
    {
        Localization.ChangeLanguage(CurrentLocalization);
        _languageChange?.Dispose();
        _languageChange = taskFactory
            .Create<UpdateLocaleTask>()
            .Subscribe(
                _ => gameMessenger.RaiseEvent(new LocalizationUpdateSignal()),
                error => VantorLog.LogError(LogCategory.SYSTEM, "The language could not be changed: " + error.Message)
            );
    }

    void SubscribeToOwnAccount(bool isPlayerInited)
    {
        if (!isPlayerInited)
            return;
        player.IsInited.Unsubscribe(SubscribeToOwnAccount);
        playerPublicData.SubscribeOnPlayerDataUpdate(playerPublicData.OwnPlayerId, OnAccountUpdated);
    }

    void OnAccountUpdated() => uiMessenger.Raise(SOCIAL_PLATFORMS_UPDATED);

    /// <summary>
    /// The stored settings by name, because other versions may have stored settings that this version does not know.
    /// </summary>
    sealed class StoredSettings
    {
        public Dictionary<string, SettingsValue> DataValues = [];
    }
}
