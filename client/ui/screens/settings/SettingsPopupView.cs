/*
 * Connects the controls of the settings to ClientSettingsController, LoginData and the device.
 * PrepareShow copies the stored values into the controls, and ShowAnimationStart then subscribes
 * to messages and opens the remembered tab. The change handlers take no value: they read their
 * control, so it must already have its new state when they run. Changes are written at once,
 * without an apply step, but switching off statistics waits for a confirmation.
 */
namespace Korvo.UI.Window;

using System.Globalization;
using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Settings;
using Korvo.Tasks;
using static Korvo.App.ClientSettingType;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The settings, with a page for each topic. On the sign-in screen, the account page is missing.</summary>
public sealed class SettingsPopupView : BaseWindow
{
    const string CategorySelected = "MainCategorySelected";
    /// <summary>
    /// The sender of MainCategorySelected must put the category into the cache under this key
    /// first, because the message itself carries none.
    /// </summary>
    const string SelectedCategory = "cache_SelectedSettingsCategory";

    /// <summary>The region in which developers enter the address of their own server.</summary>
    const string OwnServerRegion = "Wonderland";

    /// <summary>
    /// Set in the layout, not computed. It keeps the download button and its reward hidden even if
    /// content is still missing.
    /// </summary>
    [Authored("isLogin")]
    bool _isLoginScreen;

    [Authored("tabs")]
    TabLayout _tabLayout;

    /// <summary>
    /// Must have the same order as the tabs in _tabLayout, because ShowTab uses one index for both.
    /// </summary>
    [Authored("pages")]
    List<SceneObject> _tabObjects = [];

    [Authored("less")]
    Button _decreaseGraphicLevelButton;

    [Authored("more")]
    Button _increaseGraphicLevelButton;

    [Authored("version")]
    Label _footerVersionText;

    [Authored("policy")]
    Label _legalUrlPolicy;

    [Authored("terms")]
    Label _legalUrlTerm;

    [Authored("frameRate")]
    Toggle framerateToggle;

    [Authored("vsync")]
    Toggle _vsyncToggle;

    [Authored("hideInfo")]
    Toggle _debugInfoToggle;

    [Authored("effects")]
    Toggle _postProcessingToggle;

    [Authored("statistics")]
    Toggle _getStatisticToggle;

    [Authored("fullScreen")]
    Toggle _fullScreenToggle;

    [Authored("debugBattle"), Optional]
    Toggle _debugBattleToggle;

    [Authored("lowFrameRate"), Optional]
    Toggle _debugLowFPSToggle;

    [Authored("stepBattle"), Optional]
    Toggle _stepBattleToggle;

    [Authored("otherDownloads"), Optional]
    Toggle _useAltCDDToggle;

    [Authored("audio")]
    Slider _audioSlider;

    [Authored("music")]
    Slider _musicSlider;

    [Authored("sfx")]
    Slider _sfxSlider;

    [Authored("device"), Optional]
    SceneObject _deviceId;

    [Authored("deviceField"), Optional]
    TextField _deviceIdField;

    [Authored("server"), Optional]
    SceneObject _customServerId;

    [Authored("serverField"), Optional]
    TextField _customServerIdField;

    [Authored("download"), Optional]
    SceneObject _downloadBundlesButton;

    [Authored("downloadReward"), Optional]
    SceneObject _downloadBundlesButtonReward;

    ClientSettingsController _settings;
    Player _player;
    NotificationController _notifications;
    LoginData _loginData;
    CacheDataController _cache;
    /// <summary>
    /// Holds the selected tab outside this view, so ShowAnimationStart can restore it at the next
    /// opening.
    /// </summary>
    TabStorage _tabStorage;
    TaskFactory _taskFactory;
    SpecialReactiveProperty<GameConfig> _gameConfig;
    AccountInfoStorage _accountInfo;
    ContentUpdateHelper _contentUpdateHelper;

    [Inject]
    void Construct(
        ClientSettingsController settings,
        Player player,
        NotificationController notifications,
        LoginData loginData,
        CacheDataController cache,
        TabStorage tabStorage,
        TaskFactory taskFactory,
        SpecialReactiveProperty<GameConfig> gameConfig,
        AccountInfoStorage accountInfo,
        ContentUpdateHelper contentUpdateHelper
    )
    {
        _settings = settings;
        _player = player;
        _notifications = notifications;
        _loginData = loginData;
        _cache = cache;
        _tabStorage = tabStorage;
        _taskFactory = taskFactory;
        _gameConfig = gameConfig;
        _accountInfo = accountInfo;
        _contentUpdateHelper = contentUpdateHelper;
    }

    // ---- showing ----

    protected override void Started()
    {
        base.Started();
        // With version 1.4.0, code 27 and player 5, the footer reads "v.1.4.0(27) - 5".
        var config = _gameConfig.Value;
        _footerVersionText.Text = $"v.{config.CurrentVersion}({config.VersionCode}) - {_player.ID}";
        LegalLinks.ShowLinks(config, _legalUrlPolicy, _legalUrlTerm);
    }

    /// <summary>
    /// The links are written from code, so they must be written again in the new language. The
    /// footer has no translated text and can stay.
    /// </summary>
    protected override void OnLocalizationUpdate(LocalizationUpdateSignal signal) =>
        LegalLinks.ShowLinks(_gameConfig.Value, _legalUrlPolicy, _legalUrlTerm);

    public override void PrepareShow()
    {
        base.PrepareShow();
        SetValues();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe(CategorySelected, OnCategorySelected);
        // Hides the button on the message itself, without waiting for a result. The next
        // PrepareShow asks for the download size again and can bring the button back.
        Subscribe(DOWNLOAD_ALL_BUNDLES, () => _downloadBundlesButton?.SetActive(false));
        // Without a region, nothing is subscribed and CustomRegion stays as it was. The
        // subscription ends when the popup hides, so that repeated openings don't pile up
        // handlers.
        if (_settings.Region is { } region)
            DisposeWhenHidden(region.Subscribe(HostNameChanged));
        ShowTab(_tabStorage.SettingsTabData.SelectedTabIndex);
    }

    void OnCategorySelected()
    {
        var category = _cache.GetData<CategoryItem>(SelectedCategory);
        if (category == null)
            return;

        // Store the category before reading the index: SelectedTabIndex comes from the same
        // object, and nothing here sets it directly.
        _tabStorage.SettingsTabData.SelectedCategory = category;
        ShowTab(_tabStorage.SettingsTabData.SelectedTabIndex);
    }

    /// <summary>
    /// Exactly the page with this index becomes active: with four pages and index 2, pages 0, 1 and
    /// 3 are switched off.
    /// </summary>
    void ShowTab(int index)
    {
        _tabLayout.SetSelectedElementIndex(index);
        foreach (var (pageIndex, page) in _tabObjects.Index())
            page.SetActive(pageIndex == index);
    }

    /// <summary>
    /// A null region is stored as an empty string. The address field is shown for the developers'
    /// region and hidden for all others, including null.
    /// </summary>
    void HostNameChanged(string region)
    {
        _settings.ChangeSetting(CustomRegion, region ?? "");
        _customServerId?.SetActive(region == OwnServerRegion);
    }

    /// <summary>Shows the current values, without applying them again.</summary>
    void SetValues()
    {
        Set(framerateToggle, FrameRateLimit);
        Set(_vsyncToggle, VSync);
        Set(_debugInfoToggle, HideDebugInfo);
        Set(_postProcessingToggle, PostProcessing);
        Set(_getStatisticToggle, SendStatistic);
        Set(_debugBattleToggle, DebugBattle);
        Set(_debugLowFPSToggle, DebugLowFPS);
        Set(_stepBattleToggle, StepBattle);
        Set(_useAltCDDToggle, UseAltCDD);
        // Full screen is read from the device, because ChangeFullScreen changes it there and not
        // in the settings.
        _fullScreenToggle.SetWithoutNotify(Device.FullScreen);

        _audioSlider.Value = _settings.GetValueFloat(AudioMaster);
        _musicSlider.Value = _settings.GetValueFloat(AudioMusic);
        _sfxSlider.Value = _settings.GetValueFloat(AudioSFX);
        _deviceIdField?.Text = _loginData.DeviceId;
        _customServerIdField?.Text = _settings.CustomHostAddress;

        UpdateElementsVisible();
        SetElementsInteractable();

        // The null check lets the layout leave out the optional debug toggles.
        void Set(Toggle toggle, ClientSettingType setting) => toggle?.SetWithoutNotify(_settings.GetValueBool(setting));
    }

    void UpdateElementsVisible()
    {
        _deviceId?.SetActive(false);
        // Called before the early return below, because the reward can exist in a layout without
        // the button.
        UpdateDownloadAllRewardVisible();
        var button = _downloadBundlesButton;
        if (button == null)
            return;

        // The button stays hidden until the size is known. A size of 0 means that nothing is left
        // to download, so it is then not shown at all.
        button.SetActive(false);
        var size = ContentSystem.GetDownloadSize(_contentUpdateHelper.GetLabelsForStage(ContentUpdateHelper.LastStage));
        size.Completed += _ =>
        {
            // The size may arrive after the popup has been destroyed, so the button must be
            // checked before it is touched.
            if (button.IsAlive && size.Result != 0)
                button.SetActive(!_isLoginScreen);
        };
    }

    /// <summary>Shows the reward for downloading all content. The player gets it only once.</summary>
    public void UpdateDownloadAllRewardVisible() =>
        _downloadBundlesButtonReward?.SetActive(
            !_isLoginScreen && _accountInfo.GetValue(UIConst.DOWNLOAD_ALL_CONTENT, "") == ""
        );

    /// <summary>
    /// Reads the level back from the settings, so it must run after each change of the level. If
    /// Count were 4, level 0 would disable the "less" button, and level 3 the "more" button, since
    /// 3 + 1 is not below 4.
    /// </summary>
    void SetElementsInteractable()
    {
        int level = _settings.GetValue(GraphicsLevel);
        _postProcessingToggle.Interactable = level != (int)GraphicLevelTypes.EnergySaving;
        // Frame rate and post-processing are locked together: neither can be changed at the
        // energy-saving level.
        framerateToggle.Interactable = _postProcessingToggle.Interactable;
        _decreaseGraphicLevelButton.Interactable = level > 0;
        _increaseGraphicLevelButton.Interactable = level + 1 < (int)GraphicLevelTypes.Count;
    }

    // ---- graphics ----

    public void FrameRateChange() => _settings.ChangeSetting(FrameRateLimit, framerateToggle.IsOn);

    public void DebugLowFPSChange() => _settings.ChangeSetting(DebugLowFPS, _debugLowFPSToggle.IsOn);

    public void VSyncChange() => _settings.ChangeSetting(VSync, _vsyncToggle.IsOn);

    public void PostProcessingChange() => _settings.ChangeSetting(PostProcessing, _postProcessingToggle.IsOn);

    /// <summary>
    /// Inverts the device state instead of reading the toggle. The two agree because SetValues sets
    /// the toggle from the device first.
    /// </summary>
    public void ChangeFullScreen() => Device.FullScreen = !Device.FullScreen;

    public void IncreaseGraphicsLevel()
    {
        // The new level is checked before it is stored, so at the highest level the settings stay
        // untouched.
        int level = _settings.GetValue(GraphicsLevel) + 1;
        if (level < (int)GraphicLevelTypes.Count)
            SetGraphicsLevel(level);
        SetElementsInteractable();
    }

    /// <summary>Selects a lower graphics level. The lowest one also disables the high frame rate.</summary>
    public void DecreaseGraphicsLevel()
    {
        int level = _settings.GetValue(GraphicsLevel);
        if (level > 0)
        {
            level--;
            SetGraphicsLevel(level);
        }

        // Also true if the level was 0 already. From 2 to 1 the frame rate toggle keeps its state;
        // from 1 to 0 it is switched off, and IncreaseGraphicsLevel doesn't switch it on again.
        bool isLowest = level <= 0;
        if (isLowest)
            framerateToggle.IsOn = false;
        SetElementsInteractable();
    }

    void SetGraphicsLevel(int level)
    {
        _settings.ChangeSetting(GraphicsLevel, level);
        // Written after the level, so that the player's choice of VSync is applied last, whatever
        // the new level brings with it.
        _settings.ChangeSetting(VSync, _vsyncToggle.IsOn);
    }

    // ---- sound ----

    public void SetAudioVolume() => _settings.ChangeSetting(AudioMaster, _audioSlider.Value);

    public void SetMusicVolume() => _settings.ChangeSetting(AudioMusic, _musicSlider.Value);

    public void SetSFXVolume() => _settings.ChangeSetting(AudioSFX, _sfxSlider.Value);

    // ---- other ----

    public void NextLanguage() => ChangeLanguage(step: 1);

    public void PreviousLanguage() => ChangeLanguage(step: -1);

    void ChangeLanguage(int step)
    {
        int count = Localization.ALL_LANGUAGES.Count;
        // Wraps around at both ends. With 5 languages, a step back from 0 gives (0 - 1 + 5) % 5 =
        // 4, and a step forward from 4 gives 10 % 5 = 0. Without adding the count, the first
        // result would be -1, because % keeps the sign in C#.
        _settings.ChangeSetting(Language, (_settings.GetValue(Language) + step + count) % count);
    }

    /// <summary>
    /// The setting is a negative one: a toggle that is on stores true, which hides the information.
    /// </summary>
    public void DebugInfoChange() => _settings.ChangeSetting(HideDebugInfo, _debugInfoToggle.IsOn);

    public void SendStatisticChange()
    {
        // Switching on needs no question. When switching off, the setting keeps its old value
        // until the player confirms, and cancelling turns the toggle on again to match it.
        if (_getStatisticToggle.IsOn)
            _settings.ChangeSetting(SendStatistic, true);
        else
            DialogWindow.Instance.ShowDialog(
                MessagesConst.WARNING_TITLE,
                MessagesConst.DISABLE_SEND_STAT,
                onOk: () => _settings.ChangeSetting(SendStatistic, _getStatisticToggle.IsOn),
                onCancel: () => _getStatisticToggle.IsOn = true
            );
    }

    public void CopySessionIdToBuffer()
    {
        Device.Clipboard = QuibrelLog.GetSessionID;
        ShowToast("notifications.copy_session_to_clipboard");
    }

    public void CopyPlayerIdToBuffer()
    {
        ShowToast("notifications.copy_player_id_to_clipboard");
        // The invariant culture keeps the copied ID the same in each language.
        Device.Clipboard = _player.ID.ToString(CultureInfo.InvariantCulture);
    }

    void ShowToast(string key) => _notifications.ShowToast(key);

    // ---- account and connection ----

    /// <summary>Signs out. A guest is warned first that he may lose his progress.</summary>
    public void TryLogout()
    {
        // If the guest declines, nothing happens: there is no cancel action, and his token is
        // kept.
        bool isGuest = !_settings.IsLogin;
        if (isGuest)
            DialogWindow.Instance.ShowDialog(
                "merge_confirm_popup_view.title", // "Your town isn't safe yet"
                "force_registration.text_1",
                onOk: Logout,
                onCancel: null
            );
        else
            Logout();
    }

    public void Logout()
    {
        // The token must be gone before the restart begins, or the restarted client could still
        // find it. Reconnect alone keeps the token.
        TokenHelper.DeleteToken();
        Reconnect();
    }

    public void Reconnect() => _taskFactory.Create<RestartTask>().Start();

    /// <summary>
    /// Stores the ID in LoginData, not in the settings. Neither this nor
    /// CustomServerAddressChangeEnd calls Reconnect.
    /// </summary>
    public void DeviceIdChangeEnd() => _loginData.SetDeviceId(_deviceIdField.Text);

    public void CustomServerAddressChangeEnd() => _settings.ChangeSetting(CustomHostAddress, _customServerIdField.Text);

    public void UseAltCDDChange() => _settings.ChangeSetting(UseAltCDD, _useAltCDDToggle.IsOn);

    public void DebugBattleChange() => _settings.ChangeSetting(DebugBattle, _debugBattleToggle.IsOn);

    public void StepBattleChange() => _settings.ChangeSetting(StepBattle, _stepBattleToggle.IsOn);
}
