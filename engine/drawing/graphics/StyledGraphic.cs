namespace Korvo.Engine;

/// <summary>
/// A graphic that takes its looks from the skin, and follows the control that it is part of: hovered, pressed,
/// disabled, chosen.
/// </summary>
public abstract class StyledGraphic : Graphic
{
    Style _style;
    bool _isChosen;

    /// <summary>Templates write its name.</summary>
    public Style Style
    {
        get => _style;
        set
        {
            if (_style == value)
                return;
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
            if (_isChosen == value)
                return;
            _isChosen = value;
            Restyle();
        }
    }

    /// <summary>The style worked out for the present state; null without one.</summary>
    internal Look Look { get; private set; }
    internal StyleState State { get; private set; }

    /// <summary>
    /// How far the control's face lies below the middle of its box: what is on it moves along when it is pressed.
    /// </summary>
    internal float Down { get; private set; }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Restyle();
    }

    /// <summary>A control has changed: everything that belongs to it, down to the next control, follows.</summary>
    internal static void RestyleBelow(SceneObject o)
    {
        if (o == null)
            return;
        (o.Graphic as StyledGraphic)?.Restyle();
        foreach (var child in o.Transform.Children)
            if (child.Object.Get<Selectable>() == null)
                RestyleBelow(child.Object);
    }

    void Restyle()
    {
        var control = Object?.GetUp<Selectable>();
        var state = control?.State switch
        {
            ControlState.Hover => StyleState.Hover,
            ControlState.Pressed => StyleState.Pressed,
            ControlState.Disabled => StyleState.Disabled,
            _ => StyleState.Normal,
        };
        if (_isChosen || control is { IsChosen: true })
            state |= StyleState.Chosen;
        var look = _style?.In(state);
        float down = look != null ? look.Text.Down : (control?.Object.Graphic as StyledGraphic)?.Look?.Text.Down ?? 0;
        if (look == Look && state == State && down == Down)
            return;
        Look = look;
        State = state;
        Down = down;
        Restyled();
        MarkChanged();
    }

    /// <summary>The looks are others than before.</summary>
    protected virtual void Restyled() { }
}
