namespace Korvo.Tasks;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Shows or hides the loading screen. If the loading screen does not exist yet, waits for it.</summary>
public sealed class LoadingWindowTask(
    IReadOnlyReactiveProperty<LoadingWindow> loadingWindow,
    GameMessenger gameMessenger
) : BaseTask(gameMessenger)
{
    bool _isShow;
    float _duration;
    IDisposable _waiting;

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
        if (loadingWindow.Value)
            ShowOrHideWindow();
        else
            _waiting = loadingWindow.Subscribe(OnWindowChanged);
    }

    public override void Dispose()
    {
        base.Dispose();
        _waiting?.Dispose();
    }

    void OnWindowChanged(LoadingWindow window)
    {
        if (!window)
            return;
        _waiting.Dispose();
        _waiting = Clock.NextFrame(ShowOrHideWindow); // The window reports itself before it is completely created.
    }

    void ShowOrHideWindow()
    {
        if (_isShow)
            loadingWindow.Value.ShowWindow(_duration, TaskComplete);
        else
            loadingWindow.Value.HideWindow(_duration, TaskComplete);
    }
}
