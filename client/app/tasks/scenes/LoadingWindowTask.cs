namespace Korvo.Tasks;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Shows or hides the loading screen. If the loading screen does not exist yet, waits for it.</summary>
public sealed class LoadingWindowTask : BaseTask
{
    /// <summary>Whether the loading screen exists.</summary>
    readonly SpecialReactiveProperty<bool> _isInited = new(false);
    readonly IDisposable _windowSubscription;
    LoadingWindow _loadingWindow;
    IDisposable _delay;
    bool _isShow;
    float _duration;

    public LoadingWindowTask(IReadOnlyReactiveProperty<LoadingWindow> loadingWindow, GameMessenger gameMessenger)
        : base(gameMessenger) => _windowSubscription = loadingWindow.Subscribe(OnWindowChanged);

    /// <summary>False, so that the fade is drawn.</summary>
    protected override bool SkipsFrameDelays => false;
    public override string[] TaskParameters => [$"{_isShow}", _duration.ToString(CultureInfo.InvariantCulture)];

    public LoadingWindowTask Init(bool isShow, float duration)
    {
        _isShow = isShow;
        _duration = duration;
        return this;
    }

    public override void Start()
    {
        base.Start();
        if (_isInited.Value)
            ShowOrHideWindow();
        else
            _isInited.OnlySubscribe(OnWindowInited);
    }

    public override void Dispose()
    {
        base.Dispose();
        _windowSubscription.Dispose();
        _delay?.Dispose();
    }

    void OnWindowChanged(LoadingWindow window)
    {
        if (!window)
            return;
        _loadingWindow = window;
        _isInited.Value = true;
    }

    // The window reports itself before it is completely created.
    void OnWindowInited(bool isInited) => _delay = Clock.NextFrame(ShowOrHideWindow);

    void ShowOrHideWindow()
    {
        _windowSubscription.Dispose(); // The last task of a chain is not disposed, and would stay in memory.
        if (_isShow)
            _loadingWindow.ShowWindow(_duration, TaskComplete);
        else
            _loadingWindow.HideWindow(_duration, TaskComplete);
    }
}
