namespace Korvo.Engine;

/// <summary>Something to click. If it does something, rather than lead somewhere, it is <see cref="Careful"/>.</summary>
public class Button : Selectable, IPointerClick
{
    bool? _careful;
    bool _isWaiting;

    public event Action Clicked;

    /// <summary>A click is taken. For what only goes with it, such as its sound.</summary>
    public event Action Taken;

    /// <summary>
    /// A careful button takes a tap only when the player has had time to read it (<see cref="TapRule"/>). Unless a
    /// template says otherwise, every button is careful that does more than open another window.
    /// </summary>
    public bool Careful
    {
        get => _careful ?? IsDeed;
        set => _careful = value;
    }

    /// <summary>
    /// For a careful button that is tapped several times in a row, such as "Craft", or right after another one at the
    /// same place, such as "Sell" below the question how many: it takes the next tap sooner. A double click is one tap.
    /// </summary>
    public bool GoesOn { get; set; }

    private protected virtual bool IsDeed => false;

    private protected bool HasMoreThan(Action own) => Clicked != null && Clicked != own;

    /// <summary>What the last click has asked for is on its way. Until it has come, there is nothing to click.</summary>
    public bool IsWaiting
    {
        get => _isWaiting;
        set
        {
            _isWaiting = value;
            if (!value)
                TapRule.NoteAnswer(this);
            Refresh();
        }
    }

    /// <summary>Whether a tap now would be taken, as far as time is concerned.</summary>
    public bool IsReady => !Careful || !_isWaiting && Object.Graphic is not { IsSeen: false } && TapRule.IsRead(Object);

    /// <summary>All that the player goes by. What hangs on a canvas of its own, such as a tooltip, only lies over it.</summary>
    internal int Says()
    {
        var says = new HashCode();
        says.Add(IsInteractable);
        Read(Object, ref says);
        for (var at = Transform; at != null; at = at.Parent)
            foreach (var part in at.Object.Components)
                if (part is IAbout about)
                    says.Add(about.Subject);
        return says.ToHashCode();
    }

    static void Read(SceneObject o, ref HashCode says)
    {
        if (o.Graphic is { IsActiveAndEnabled: true } graphic)
            says.Add(graphic.Says);
        foreach (var child in o.Transform.Children)
            if (child.Object.ActiveSelf && child.Object.Get<Canvas>() == null)
                Read(child.Object, ref says);
    }

    /// <summary>It lights up when it can be tapped, so nobody wonders why it does not answer.</summary>
    private protected override bool IsInviting => IsReady;

    public void OnPointerClick(PointerEvent e) => Tap();

    private protected virtual void Tap() => Click();

    /// <summary>From now on a click does nothing but what is added later.</summary>
    public void ForgetClicks() => Clicked = null;

    /// <summary>What a click does, unless the button is off.</summary>
    public void Click()
    {
        if (!IsInteractable)
            return;
        var before = UiInput.Clicked;
        UiInput.Clicked = this;
        try
        {
            Taken?.Invoke();
            Clicked?.Invoke();
        }
        finally
        {
            UiInput.Clicked = before;
        }
    }

    protected override void LateFrame()
    {
        if (IsOver && State == ControlState.Normal)
            Refresh();
    }
}

/// <summary>
/// A component above buttons that can show another thing, such as the next customer, while the buttons look the same.
/// The player then needs time to read again.
/// </summary>
public interface IAbout
{
    object Subject { get; }
}
