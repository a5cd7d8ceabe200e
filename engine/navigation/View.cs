namespace Korvo.Engine;

/// <summary>
/// A named panel that the navigation shows and hides. What is hidden costs neither layout nor drawing.
/// </summary>
public sealed class View : Component
{
    enum Phase
    {
        Hidden,
        Showing,
        Visible,
        Hiding,
    }

    static readonly List<View> Existing = [];
    static readonly HashSet<string> WantedNames = [];

    Phase _phase;
    CanvasGroup _group;
    Tween _fade;
    string _name;

    public static IReadOnlyList<View> Live => Existing;

    /// <summary>What nodes call it: the object's name unless another was given.</summary>
    [Authored("view")]
    public string ViewName
    {
        get => _name ?? Object.Name;
        set => _name = value;
    }
    public string Category { get; set; } = "";

    /// <summary>Visible from the moment it is made, whether somebody asked for it or not.</summary>
    public bool StartsOnScreen { get; set; }

    /// <summary>Switches the object off while it is hidden. Without it, the object goes on working unseen.</summary>
    public bool DisableWhenHidden { get; set; } = true;

    /// <summary>Seconds to fade in; 0 shows it at once.</summary>
    public float ShowTime { get; set; } = 0.25f;
    public float HideTime { get; set; } = 0.25f;

    public bool IsVisible => _phase == Phase.Visible;
    public bool IsHidden => _phase == Phase.Hidden;

    public event Action ShowStarted,
        ShowFinished,
        HideStarted,
        HideFinished;

    public static View Find(string name) => Existing.Find(v => v.ViewName == name);

    public static View Find(string category, string name) =>
        Existing.Find(v => v.ViewName == name && v.Category == category);

    // ---- asked for by name ----

    /// <summary>Shows the view of that name, now or as soon as there is one.</summary>
    public static void Want(string name)
    {
        WantedNames.Add(name);
        foreach (var view in Named(name))
            view.Show();
    }

    /// <summary>Hides the view of that name; one that is still on its way will stay hidden.</summary>
    public static void Dismiss(string name, bool instant = false)
    {
        WantedNames.Remove(name);
        foreach (var view in Named(name))
            view.Hide(instant);
    }

    public static bool IsWanted(string name) => WantedNames.Contains(name);

    static List<View> Named(string name) => Existing.FindAll(v => v.ViewName == name);

    // ---- showing and hiding ----

    protected override void Created()
    {
        Existing.Add(this);
        _group = Object.GetOrAdd<CanvasGroup>();
        if (StartsOnScreen)
            _phase = Phase.Visible;
        else
            _group.Alpha = 0;
    }

    // Everything in it has been created by now, so it may be switched off.
    protected override void Started()
    {
        if (_phase != Phase.Hidden)
            return;
        if (IsWanted(ViewName))
            Show();
        else
            Rest();
    }

    /// <summary>Does nothing if it is visible or about to be; one that is just going turns round.</summary>
    public void Show(bool instant = false)
    {
        if (_phase is Phase.Visible or Phase.Showing)
            return;
        _phase = Phase.Showing;
        Object.SetActive(true);
        _group.BlocksRaycasts = true;
        bool isUnseen = Object.GetUp<Canvas>() is { IsCovered: true };
        Run(1, instant || isUnseen ? 0 : ShowTime, ShowStarted, Phase.Visible);
    }

    /// <summary>Does nothing if it is hidden or about to be, unless it must be gone at once.</summary>
    public void Hide(bool instant = false)
    {
        if (_phase == Phase.Hidden || _phase == Phase.Hiding && !instant)
            return;
        bool isNew = _phase != Phase.Hiding;
        _phase = Phase.Hiding;
        Run(0, instant ? 0 : HideTime, isNew ? HideStarted : null, Phase.Hidden);
    }

    /// <summary>
    /// Fades a visible view away, or back again. For the navigation it stays shown, and all in it keeps its place.
    /// </summary>
    public void Veil(bool isVeiled, float seconds)
    {
        if (_phase != Phase.Visible)
            return;
        _fade?.Kill();
        _fade = _group.FadeTo(isVeiled ? 0 : 1, seconds).Unscaled();
        _group.BlocksRaycasts = !isVeiled; // it may lie above the window for which it has made room
    }

    /// <summary>
    /// Goes on with what a change of scenes has stopped halfway. Whatever outlives the scenes has to ask for it.
    /// </summary>
    public void GoOn()
    {
        if (_fade is { IsPlaying: false })
            _fade.Restart();
    }

    void Run(float alpha, float seconds, Action started, Phase end)
    {
        var phase = _phase;
        _fade?.Kill();
        // Unscaled: a paused game still changes its screens.
        _fade = seconds > 0 ? _group.FadeTo(alpha, seconds).Unscaled().OnComplete(End) : null;
        Faults.Raise(started, $"Starting to change the view \"{ViewName}\"");
        if (_fade == null && _phase == phase)
            End();

        void End()
        {
            _fade = null;
            _group.Alpha = alpha;
            _phase = end;
            if (end == Phase.Hidden)
                Rest();
            Faults.Raise(end == Phase.Hidden ? HideFinished : ShowFinished, $"Having changed the view \"{ViewName}\"");
        }
    }

    void Rest()
    {
        _group.BlocksRaycasts = false;
        if (DisableWhenHidden)
            Object.SetActive(false);
    }

    protected override void Destroyed()
    {
        _fade?.Kill();
        Existing.Remove(this);
    }

    internal static void Reset()
    {
        Existing.Clear();
        WantedNames.Clear();
    }
}
