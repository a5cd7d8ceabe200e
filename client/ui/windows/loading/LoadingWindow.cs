namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Covers the game while it starts or changes the scene, and shows tips. Signals call it the splash screen.
/// </summary>
public sealed class LoadingWindow : BaseWindow
{
    const string TIPS_KEY = "loading_tip";
    const float TipTime = 5;

    [Authored("tips")]
    UniversalTextComponent _tipsText;
    CanvasGroup _canvasGroup;

    /// <summary>The buttons that lead to the help desk.</summary>
    [Authored("help"), Optional]
    Transform _helpshiftButtonsObj;

    /// <summary>All tips, in the current language.</summary>
    List<string> _tipsLocale = [];
    IDisposable _nextTips;
    SpecialReactiveProperty<LoadingWindow> _loadingWindowReactive;
    readonly CoverFade _fade;

    public LoadingWindow() => _fade = new(this);

    [Inject]
    void Construct(SpecialReactiveProperty<LoadingWindow> loadingWindowReactive)
    {
        _loadingWindowReactive = loadingWindowReactive;
        _loadingWindowReactive.Value = this;
    }

    protected override void Created()
    {
        base.Created();
        CorrectSortingLayer(); // Behind the rest of the global canvas, such as the message box.
        _canvasGroup = Object.GetOrAddComponent<CanvasGroup>();
        RegisterCover();
    }

    protected override void Started()
    {
        base.Started();
        Localization.IsInited.Subscribe(OnLocalizationInited).AddTo(Object);
    }

    protected override void LetGo()
    {
        if (_loadingWindowReactive?.Value == this)
            _loadingWindowReactive.Value = null;
        base.LetGo();
    }

    // ---- tips ----

    void OnLocalizationInited(bool isInited)
    {
        if (isInited)
            UpdateTips();
    }

    protected override void OnLocalizationUpdate(LocalizationUpdateSignal signal) => UpdateTips();

    void UpdateTips()
    {
        _tipsLocale = Localization.GetLocalesWithKey(TIPS_KEY);
        ShowRandomTip();
        _nextTips?.Dispose();
        _nextTips = Clock.Every(TipTime, ShowRandomTip, this, unscaled: true);
    }

    void ShowRandomTip()
    {
        if (_tipsLocale.Count > 0)
            _tipsText.SetText(_tipsLocale[GameRandom.Source.Next(_tipsLocale.Count)]);
    }

    // ---- showing ----

    /// <summary>Covers the game. <see cref="SplashScreenShowedSignal"/> is raised at the start.</summary>
    /// <param name="duration">The seconds until the window covers everything; 0 to cover it at once.</param>
    /// <param name="onComplete">Called when nothing behind the window is visible any more.</param>
    public void ShowWindow(float duration, Action onComplete)
    {
        Object.SetActive(true);
        _gameMessenger.RaiseEvent<SplashScreenShowedSignal>(null);
        if (duration == 0)
        {
            _fade.Stop();
            _canvasGroup.Alpha = 1;
            RegisterCover();
            onComplete?.Invoke();
        }
        else
        {
            _fade.Start(_canvasGroup.FadeTo(1, duration).OnComplete(RegisterCover), onComplete);
        }
    }

    /// <summary>Uncovers the game. <see cref="SplashScreenHidedSignal"/> is raised at the end.</summary>
    public void HideWindow(float duration, Action onComplete)
    {
        Device.IsIdle = true; // Lets the engine clean up memory now, before the player could notice the pause.
        Canvas.Cover = null;
        _fade.Start(_canvasGroup.FadeTo(0, duration).OnComplete(SwitchOff), onComplete);
    }

    /// <summary>From now on, nothing behind this window is drawn.</summary>
    void RegisterCover() => Canvas.Cover = GetComponent<Canvas>();

    // Must run before the callback of the fade, because that callback may show the window again.
    void SwitchOff()
    {
        Object.SetActive(false);
        _gameMessenger.RaiseEvent<SplashScreenHidedSignal>(null);
    }

    public void ChangeHSButtonsVisible(bool isVisible) => _helpshiftButtonsObj.OrNull()?.Object.SetActive(isVisible);
}
