namespace Korvo.Engine;

/// <summary>A graphic that takes its looks from the skin, and follows the control that it is part of: hovered, pressed, disabled, chosen.</summary>
public abstract class StyledGraphic : Graphic
{
    string _style;
    bool _isChosen;
    Selectable _control;

    /// <summary>The name of a style.</summary>
    public string Style
    {
        get => _style;
        set
        {
            if (_style == value) return;
            _style = value;
            Restyle();
        }
    }

    /// <summary>Shows the graphic as the one that was picked, whatever its control says.</summary>
    public bool IsChosen
    {
        get => _isChosen;
        set
        {
            if (_isChosen == value) return;
            _isChosen = value;
            Restyle();
        }
    }

    /// <summary>The style worked out for the present state; null without one.</summary>
    internal Look Look { get; private set; }
    internal StyleState State { get; private set; }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _control = Object.GetUp<Selectable>();
        if (_control != null) _control.StateChanged += Follow;
        Restyle();
    }

    protected override void OnDisabled()
    {
        if (_control != null) _control.StateChanged -= Follow;
        _control = null;
        base.OnDisabled();
    }

    void Follow(ControlState state) => Restyle();

    void Restyle()
    {
        var state = _control?.State switch
        {
            ControlState.Hover => StyleState.Hover,
            ControlState.Pressed => StyleState.Pressed,
            ControlState.Disabled => StyleState.Disabled,
            _ => StyleState.Normal,
        };
        if (_isChosen || _control is { IsChosen: true }) state |= StyleState.Chosen;
        var look = Skin.Style(_style)?.In(state);
        if (look == Look && state == State) return;
        (Look, State) = (look, state);
        Restyled();
        MarkChanged();
    }

    /// <summary>The looks are others than before.</summary>
    protected virtual void Restyled() { }
}
