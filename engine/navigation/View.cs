namespace Korvo.Engine;

/// <summary>A named panel that the navigation shows and hides. A hidden view needs no layout and no drawing.</summary>
public sealed class View : Component
{
    enum Phase
    {
        Hidden,
        Showing,
        Visible,
        Hiding,
    }

    static readonly List<View> AllViews = [];
    static readonly HashSet<string> RequestedNames = [];

    Phase _phase;
    CanvasGroup _group;
    Tween _fade;
    string _name;

    public static IReadOnlyList<View> All => AllViews;

    /// <summary>The name by which nodes refer to the view. By default the name of the object.</summary>
    [Authored("view")]
    public string ViewName
    {
        get => _name ?? Object.Name;
        set => _name = value;
    }

    /// <summary>
    /// Nodes can refer to a view as "Category/Name" (<see cref="ViewRef"/>). Requests ignore the category: they show
    /// all views with the same name.
    /// </summary>
    public string Category { get; set; } = "";

    /// <summary>If true, the view is visible from the start, even if nothing has requested it.</summary>
    public bool StartsOnScreen { get; set; }

    /// <summary>If true, the object is deactivated while the view is hidden. Otherwise it keeps running.</summary>
    public bool DisableWhenHidden { get; set; } = true;

    /// <summary>The duration of the fade in seconds. 0 shows the view at once.</summary>
    public float ShowTime { get; set; } = 0.25f;
    public float HideTime { get; set; } = 0.25f;

    public bool IsVisible => _phase == Phase.Visible;
    public bool IsHidden => _phase == Phase.Hidden;

    /// <summary>Whether the view is visible, appearing, or requested to appear.</summary>
    internal bool IsOpen => _phase is Phase.Visible or Phase.Showing || IsShowRequested(ViewName);

    public event Action ShowStarted,
        ShowFinished,
        HideStarted,
        HideFinished;

    public static View Find(string name) => AllViews.Find(v => v.ViewName == name);

    public static View Find(string category, string name) =>
        AllViews.Find(v => v.ViewName == name && v.Category == category);

    // ---- requests by name ----

    /// <summary>Shows the view with this name, now or as soon as it exists.</summary>
    public static void RequestShow(string name)
    {
        RequestedNames.Add(name);
        foreach (var view in FindAll(name))
            view.Show();
    }

    /// <summary>Hides the view with this name. If it does not exist yet, it will stay hidden.</summary>
    public static void RequestHide(string name, bool instant = false)
    {
        RequestedNames.Remove(name);
        foreach (var view in FindAll(name))
            view.Hide(instant);
    }

    public static bool IsShowRequested(string name) => RequestedNames.Contains(name);

    static List<View> FindAll(string name) => AllViews.FindAll(v => v.ViewName == name);

    // ---- showing and hiding ----

    protected override void Created()
    {
        AllViews.Add(this);
        _group = Object.GetOrAddComponent<CanvasGroup>();
        if (StartsOnScreen)
            _phase = Phase.Visible;
        else
            _group.Alpha = 0;
    }

    // Created would be too early to show or deactivate the view, because not all components inside it exist by then.
    protected override void Started()
    {
        if (_phase != Phase.Hidden)
            return;
        if (IsShowRequested(ViewName))
            Show();
        else
            StopHiddenView();
    }

    /// <summary>
    /// Fades in, even if the view is just fading out. Does nothing if it is visible or fading in. If the view may not
    /// exist yet, use <see cref="RequestShow"/>.
    /// </summary>
    public void Show(bool instant = false)
    {
        if (_phase is Phase.Visible or Phase.Showing)
            return;

        _phase = Phase.Showing;
        Object.SetActive(true);
        _group.BlocksRaycasts = true;
        bool isCovered = Object.GetComponentInParent<Canvas>() is { IsCovered: true };
        float seconds = instant || isCovered ? 0 : ShowTime;
        StartFade(alpha: 1, seconds, ShowStarted, Phase.Visible);
    }

    /// <summary>
    /// Fades out or, if <paramref name="instant"/> is true, disappears at once. To cancel an earlier request to show
    /// the view, use <see cref="RequestHide"/> instead.
    /// </summary>
    public void Hide(bool instant = false)
    {
        if (_phase == Phase.Hidden || _phase == Phase.Hiding && !instant)
            return;

        var onStart = _phase == Phase.Hiding ? null : HideStarted;
        _phase = Phase.Hiding;
        StartFade(alpha: 0, instant ? 0 : HideTime, onStart, Phase.Hidden);
    }

    /// <summary>
    /// Fades a visible view out, or in again. Unlike <see cref="Hide"/>, this keeps the object active and
    /// <see cref="IsVisible"/> true.
    /// </summary>
    public void SetFadedOut(bool isFadedOut, float seconds)
    {
        if (_phase != Phase.Visible)
            return;

        _fade?.Kill();
        _fade = _group.FadeTo(isFadedOut ? 0 : 1, seconds).Unscaled();
        _group.BlocksRaycasts = !isFadedOut; // Otherwise it could block clicks on a view behind it.
    }

    /// <summary>
    /// Plays the last fade again, from the current opacity, if it was killed. For views that survive a change of
    /// scenes, which kills all tweens.
    /// </summary>
    public void ResumeFade()
    {
        if (_fade is { IsPlaying: false })
            _fade.Restart();
    }

    void StartFade(float alpha, float seconds, Action onStart, Phase endPhase)
    {
        var phaseAtStart = _phase;
        _fade?.Kill();

        // Uses unscaled time, because screens also change while the game is paused.
        _fade = seconds > 0 ? _group.FadeTo(alpha, seconds).Unscaled().OnComplete(End) : null;
        Faults.InvokeHandlers(onStart, $"A handler failed when the view \"{ViewName}\" started to change");

        bool wasChangedByHandler = _phase != phaseAtStart;
        bool isFading = _fade != null;
        if (!isFading && !wasChangedByHandler)
            End();

        void End()
        {
            _fade = null;
            _group.Alpha = alpha;
            _phase = endPhase;
            if (endPhase == Phase.Hidden)
                StopHiddenView();
            Faults.InvokeHandlers(
                endPhase == Phase.Hidden ? HideFinished : ShowFinished,
                $"A handler failed when the view \"{ViewName}\" had changed"
            );
        }
    }

    void StopHiddenView()
    {
        _group.BlocksRaycasts = false;
        if (DisableWhenHidden)
            Object.SetActive(false);
    }

    protected override void Destroyed()
    {
        _fade?.Kill();
        AllViews.Remove(this);
    }

    internal static void Reset()
    {
        AllViews.Clear();
        RequestedNames.Clear();
    }
}
