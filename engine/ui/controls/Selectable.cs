namespace Korvo.Engine;

public enum ControlState
{
    Normal,
    Hover,
    Pressed,
    Disabled,
}

/// <summary>The base class of all controls: reacts to the pointer unless it is disabled.</summary>
public class Selectable : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    bool _interactable = true;
    bool _isHovered;
    bool _isPressed;
    bool _isChosen;
    ControlState _state;

    /// <summary>
    /// The control's own setting. <see cref="IsInteractable"/> returns whether the player can really use the control.
    /// </summary>
    public bool Interactable
    {
        get => _interactable;
        set
        {
            _interactable = value;
            if (Object != null)
                UpdateState();
        }
    }

    /// <summary>Whether the control is active, and neither itself nor a group above it is disabled.</summary>
    public bool IsInteractable =>
        _interactable && IsActiveAndEnabled && InheritedState.GetForObject(Object).Interactable;

    public ControlState State => _state;

    private protected bool IsHovered => _isHovered;

    private protected virtual bool LightsUpOnHover => true;

    /// <summary>Whether the control is drawn as chosen: a toggle that is on, or a control that has the focus.</summary>
    public bool IsChosen
    {
        get => _isChosen;
        protected set
        {
            if (_isChosen == value)
                return;
            _isChosen = value;
            StyledGraphic.UpdateStyles(Object);
        }
    }

    /// <summary>Raised when <see cref="State"/> has changed. Styled graphics are updated without this event.</summary>
    public event Action<ControlState> StateChanged;

    public virtual void OnPointerEnter(PointerEvent e)
    {
        _isHovered = true;
        UpdateState();
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        _isHovered = false;
        UpdateState();
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        _isPressed = IsInteractable;
        UpdateState();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        _isPressed = false;
        UpdateState();
    }

    protected override void OnEnabled() => UpdateState();

    protected override void OnDisabled()
    {
        _isHovered = false;
        _isPressed = false;
        UpdateState();
    }

    /// <summary>Updates <see cref="State"/>. Also called when a group above the control has changed.</summary>
    public void UpdateState()
    {
        var state = ControlState.Normal;
        if (!IsInteractable)
            state = ControlState.Disabled;
        else if (_isPressed)
            state = ControlState.Pressed;
        else if (_isHovered && LightsUpOnHover)
            state = ControlState.Hover;
        if (state == _state)
            return;
        _state = state;
        StyledGraphic.UpdateStyles(Object);
        StateChanged?.Invoke(state);
    }
}
