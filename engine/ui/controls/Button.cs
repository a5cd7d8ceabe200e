namespace Korvo.Engine;

/// <summary>A control that reacts to clicks. <see cref="Careful"/> buttons ignore taps that come too early.</summary>
public class Button : Selectable, IPointerClick
{
    bool? _careful;
    bool _isWaiting;

    public event Action Clicked;

    /// <summary>Raised just before <see cref="Clicked"/>, for effects such as a sound.</summary>
    public event Action ClickAccepted;

    /// <summary>
    /// If true, the button ignores taps until the player had time to read it (<see cref="TapFilter"/>). Without a value
    /// from the template, this applies to all buttons that do more than open another window.
    /// </summary>
    public bool Careful
    {
        get => _careful ?? HasSideEffects;
        set => _careful = value;
    }

    /// <summary>
    /// If true, a careful button accepts the next tap sooner. For buttons that are tapped repeatedly, such as "Craft",
    /// or right after another button at the same position. A double click is still treated as one tap.
    /// </summary>
    [Authored("goesOn")]
    public bool AllowsQuickTaps { get; set; }

    private protected virtual bool HasSideEffects => false;

    private protected bool HasOtherClickHandlers(Action ownHandler) => Clicked != null && Clicked != ownHandler;

    /// <summary>True while the result of the last click is awaited. A careful button ignores clicks then.</summary>
    public bool IsWaiting
    {
        get => _isWaiting;
        set
        {
            _isWaiting = value;
            if (!value)
                TapFilter.OnClickAnswered(this);
            UpdateState();
        }
    }

    /// <summary>Whether a tap would be accepted now. Does not check whether the button is enabled.</summary>
    public bool AcceptsTaps
    {
        get
        {
            if (!Careful)
                return true;
            bool isVisible = Object.Graphic == null || Object.Graphic.IsVisible;
            return !_isWaiting && isVisible && TapFilter.HadTimeToRead(Object);
        }
    }

    /// <summary>
    /// Returns a hash of what the player can read on the button: its graphics, whether it is enabled, and the subjects
    /// of the components above it (<see cref="IHasSubject"/>). Children with their own canvas, such as tooltips, are
    /// ignored.
    /// </summary>
    internal int GetContentHash()
    {
        var hash = new HashCode();
        hash.Add(IsInteractable);
        AddVisibleContent(Object, ref hash);

        // The button can look the same and still do something else, for example serve the next customer.
        for (var t = Transform; t != null; t = t.Parent)
        {
            foreach (var c in t.Object.Components)
            {
                if (c is IHasSubject owner)
                    hash.Add(owner.Subject);
            }
        }
        return hash.ToHashCode();
    }

    static void AddVisibleContent(SceneObject o, ref HashCode hash)
    {
        if (o.Graphic is { IsActiveAndEnabled: true } graphic)
            hash.Add(graphic.VisibleContent);
        foreach (var child in o.Transform.Children)
            if (child.Object.ActiveSelf && child.Object.GetComponent<Canvas>() == null)
                AddVisibleContent(child.Object, ref hash);
    }

    /// <summary>The button lights up only while it accepts taps, so that the player sees when he can tap.</summary>
    private protected override bool LightsUpOnHover => AcceptsTaps;

    public void OnPointerClick(PointerEvent e) => OnTap();

    private protected virtual void OnTap() => Click();

    public void RemoveClickHandlers() => Clicked = null;

    /// <summary>Raises the events of a click, unless the button is disabled.</summary>
    public void Click()
    {
        if (!IsInteractable)
            return;

        var outerButton = UiInput.ClickedButton; // Not null if a click handler of that button has called this.
        UiInput.ClickedButton = this;
        try
        {
            ClickAccepted?.Invoke(); // For effects such as a sound. They stay when the other handlers are replaced.
            Clicked?.Invoke();
        }
        finally
        {
            UiInput.ClickedButton = outerButton;
        }
    }

    protected override void LateFrame()
    {
        // Lights up a careful button as soon as the player had time to read it.
        if (IsHovered && State == ControlState.Normal)
            UpdateState();
    }
}

/// <summary>
/// A component that shows a subject, such as a customer. When the subject changes, the buttons below it may look the
/// same, but the player still needs time to read.
/// </summary>
public interface IHasSubject
{
    object Subject { get; }
}
