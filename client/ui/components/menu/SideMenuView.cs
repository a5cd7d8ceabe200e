namespace Korvo.UI;

using Korvo.Audio;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Player;
using Korvo.Game.Social;
using Korvo.Settings;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The menu that slides in from the right. Its window belongs to the city and is always shown; only the panel inside
/// opens and closes.
/// </summary>
public class SideMenuView : BaseWindow, IHaveSounds
{
    const float SlideTime = 0.25f;

    /// <summary>The distance of the closed panel from the right edge of the window.</summary>
    const float ClosedX = 200;

    [Authored("menu")]
    RectTransform _menuTransform;

    [Authored]
    CanvasGroup _fader;

    [Authored("version")]
    Label _footerVersionText;

    [Authored("policy")]
    Label _legalUrlPolicy;

    [Authored("terms")]
    Label _legalUrlTerm;

    [Authored("openSound")]
    EventReference _openSoundEvent;

    [Authored("closeSound")]
    EventReference _closeSoundEvent;
    protected bool _isMenuOpened;
    Sequence _slide;
    SpecialReactiveProperty<GameConfig> _gameConfig;
    Player _player;
    CacheDataController _cacheDataController;
    BackButton _backButton;
    SocialPages _pages;

    [Inject]
    void Construct(
        SpecialReactiveProperty<GameConfig> gameConfig,
        Player player,
        CacheDataController cacheDataController,
        BackButton backButton,
        SocialPages pages
    )
    {
        _gameConfig = gameConfig;
        _player = player;
        _cacheDataController = cacheDataController;
        _backButton = backButton;
        _pages = pages;
    }

    /// <summary>True if the menu is open or opening.</summary>
    public bool IsMenuOpen => _isMenuOpened;

    [Unused]
    public EventReference[] GetEvents() => [_openSoundEvent, _closeSoundEvent];

    protected override void Started()
    {
        base.Started();
        _uiMessenger.Subscribe(SHOW_SIDE_MENU, _ => SetOpen(true)).AddTo(Object);
        _uiMessenger.Subscribe(HIDE_SIDE_MENU, _ => SetOpen(false)).AddTo(Object);
        _uiMessenger.Subscribe(MEDIA_CLICK, OnMediaClick).AddTo(Object);
        _uiMessenger.RaiseEvent(new SideMenuCreatedSignal(SIDE_MENU_CREATED, this), isRaiseInGraph: false);

        var config = _gameConfig.Value;
        _footerVersionText.Text = $"v.{config.CurrentVersion}({config.VersionCode}) - {_player.ID}";
        LegalLinks.ShowLinks(config, _legalUrlPolicy, _legalUrlTerm);
    }

    protected override void OnLocalizationUpdate(LocalizationUpdateSignal signal)
    {
        base.OnLocalizationUpdate(signal);
        LegalLinks.ShowLinks(_gameConfig.Value, _legalUrlPolicy, _legalUrlTerm);
    }

    protected override void Destroyed()
    {
        _uiMessenger.RaiseEvent(new SideMenuRemovedSignal(SIDE_MENU_REMOVED), isRaiseInGraph: false);
        _slide?.Kill();
        base.Destroyed();
    }

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        SetOpen(false);
    }

    /// <summary>
    /// Closes the menu, and uses the press if the menu was open. Otherwise, in the city, the game would also ask
    /// whether the player wants to quit.
    /// </summary>
    public override bool HandleBackButton()
    {
        bool wasOpen = _isMenuOpened;
        SetOpen(false);
        return base.HandleBackButton() || wasOpen;
    }

    /// <summary>Closes the menu with a press of the back button, so that <see cref="CrossView"/> also reacts.</summary>
    public void CloseSideMenu()
    {
        if (_isMenuOpened)
            _backButton.Press(source: Name); // The source is only for the log.
    }

    void SetOpen(bool isOpen)
    {
        if (_isMenuOpened != isOpen)
            AnimateMenu(isOpen);
    }

    void AnimateMenu(bool isShowing)
    {
        _slide?.Kill(); // First, because OnSlideEnd reads whether the menu was opening.
        _isMenuOpened = isShowing;
        if (isShowing)
        {
            _fader.Alpha = 0;
            _fader.Object.SetActive(true);
        }

        float x = isShowing ? -_menuTransform.LocalRect.Width : ClosedX;
        _slide = new Sequence()
            .Unscaled()
            .OnEnd(OnSlideEnd)
            .Insert(0, _menuTransform.SlideXTo(x, SlideTime, Ease.OutSine))
            .Insert(0, _fader.FadeTo(isShowing ? 1 : 0, SlideTime, Ease.OutSine));

        var sound = isShowing ? _openSoundEvent : _closeSoundEvent;
        _gameMessenger.RaiseEvent(new PlayAudioEventSignal(sound, delay: 0));
        if (!isShowing)
            Raise(ON_SIDE_MENU_HIDDEN); // SIDE_MENU_WAS_HIDDEN follows when the menu has closed.
    }

    void OnSlideEnd()
    {
        _slide = null;
        if (_isMenuOpened || !IsAlive)
            return;
        Raise(SIDE_MENU_WAS_HIDDEN);
        _fader.Object.SetActive(false);
    }

    /// <summary>
    /// Ignores the message while the menu is closed, because a popup with the same pages raises it too.
    /// </summary>
    void OnMediaClick(UIMessage message)
    {
        if (_isMenuOpened)
            _pages.Open(_cacheDataController.GetData<SocialMediaItem>(UIConst.SELECTED_MEDIA_CACHE_NAME));
    }
}
