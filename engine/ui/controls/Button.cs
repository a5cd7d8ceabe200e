namespace Korvo.Engine;

/// <summary>
/// A control that raises events when it is clicked. Before a tap of the player becomes a click, <see cref="UiInput"/>
/// asks whether the button <see cref="AcceptsTaps"/>. Code can call <see cref="Click"/> at any time.
/// </summary>
public class Button : Selectable, IPointerClick
{
    bool? _careful;
    bool _isWaiting;

    public event Action Clicked;

    /// <summary>Raised just before <see cref="Clicked"/>, for effects such as a sound.</summary>
    public event Action ClickAccepted;

    /// <summary>
    /// If true, the button ignores taps until the player had time to read it (<see cref="TapFilter"/>). By default,
    /// only a <see cref="NavButton"/> that does more than open another window is careful.
    /// </summary>
    public bool Careful
    {
        get => _careful ?? IsCarefulByDefault;
        set => _careful = value;
    }

    /// <summary>
    /// If true, a careful button accepts the next tap sooner. For buttons that are tapped repeatedly, such as "Craft",
    /// or right after another button at the same position. The second tap of a double click is still ignored.
    /// </summary>
    [Authored("goesOn")]
    public bool AllowsQuickTaps { get; set; }

    private protected virtual bool IsCarefulByDefault => false;

    /// <summary>
    /// Whether <see cref="Clicked"/> has more handlers than this one, which a derived class has added itself.
    /// </summary>
    private protected bool HasOtherClickHandlers(Action ownHandler) => Clicked != null && Clicked != ownHandler;

    /// <summary>True while the result of the last click is awaited. A careful button ignores taps then.</summary>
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

    /// <summary>
    /// Whether the button is ready for a tap. Always true if it is not careful. Does not check whether it is enabled.
    /// </summary>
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

    /// <summary>The button lights up only while it accepts taps, so that the player sees when he can tap.</summary>
    private protected override bool LightsUpOnHover => AcceptsTaps;

    /// <summary>Called when the player has tapped the button, and it has accepted the tap.</summary>
    public virtual void OnPointerClick(PointerEvent e) => Click();

    public void RemoveClickHandlers() => Clicked = null;

    /// <summary>Raises the events of a click, unless the button is disabled.</summary>
    public void Click()
    {
        if (!IsInteractable)
            return;

        // Tells the handlers which button was clicked. It is already set if a handler of another button has called this.
        var outerButton = UiInput.ClickedButton;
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
