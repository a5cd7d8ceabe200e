namespace Korvo.Engine;

/// <summary>
/// A control that reacts to clicks. One that does more than open another window is <see cref="Careful"/>.
/// </summary>
public class Button : Selectable, IPointerClick
{
    bool? _careful;
    bool _isWaiting;

    public event Action Clicked;

    /// <summary>
    /// Raised just before <see cref="Clicked"/>. For what only accompanies a click, such as its sound.
    /// </summary>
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

    /// <summary>
    /// True while the answer to the last click is awaited. A careful button takes no clicks meanwhile.
    /// </summary>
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

    /// <summary>Whether a tap would be accepted at this moment. Does not check whether the button is enabled.</summary>
    public bool IsReady => !Careful || !_isWaiting && Object.Graphic is not { IsSeen: false } && TapRule.IsRead(Object);

    /// <summary>
    /// A hash of all that tells the player what the button does: its graphics, whether it is enabled, and the subjects
    /// of the components above (<see cref="IAbout"/>). Children with a canvas of their own, such as tooltips, do not
    /// count.
    /// </summary>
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

    /// <summary>
    /// The button lights up under the pointer only while it accepts taps, so that the player sees when it reacts.
    /// </summary>
    private protected override bool IsInviting => IsReady;

    public void OnPointerClick(PointerEvent e) => Tap();

    private protected virtual void Tap() => Click();

    /// <summary>Removes all handlers of <see cref="Clicked"/>.</summary>
    public void ForgetClicks() => Clicked = null;

    /// <summary>Does what a click does, unless the button is disabled.</summary>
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
