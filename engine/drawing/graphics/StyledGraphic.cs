namespace Korvo.Engine;

/// <summary>
/// A graphic that is drawn in a style. The appearance depends on whether the control that it belongs to is hovered,
/// pressed, disabled or chosen.
/// </summary>
public abstract class StyledGraphic : Graphic
{
    Style _style;
    bool _isChosen;

    /// <summary>The style of the graphic. Templates refer to it by name.</summary>
    public Style Style
    {
        get => _style;
        set
        {
            if (_style == value)
                return;
            _style = value;
            UpdateStyle();
        }
    }

    /// <summary>If true, the graphic is drawn as chosen, whatever the state of its control is.</summary>
    public bool IsChosen
    {
        get => _isChosen;
        set
        {
            if (_isChosen == value)
                return;
            _isChosen = value;
            UpdateStyle();
        }
    }

    /// <summary>The style as computed for the current state; null without a style.</summary>
    internal ComputedStyle ComputedStyle { get; private set; }
    internal StyleState State { get; private set; }

    /// <summary>How far the contents of the control are moved down, as on a pressed button.</summary>
    internal float DownwardOffset { get; private set; }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        UpdateStyle();
    }

    /// <summary>
    /// Updates the styles of an object and of everything inside it. Other controls inside it are left out.
    /// </summary>
    internal static void UpdateStyles(SceneObject root)
    {
        if (root == null)
            return;

        (root.Graphic as StyledGraphic)?.UpdateStyle();
        foreach (var child in root.Transform.Children)
        {
            bool isOtherControl = child.Object.GetComponent<Selectable>() != null;
            if (!isOtherControl)
                UpdateStyles(child.Object);
        }
    }

    void UpdateStyle()
    {
        var control = Object?.GetComponentInParent<Selectable>(); // The style can be set before there is an object.
        var state = control?.State switch
        {
            ControlState.Hover => StyleState.Hover,
            ControlState.Pressed => StyleState.Pressed,
            ControlState.Disabled => StyleState.Disabled,
            _ => StyleState.Normal,
        };
        if (_isChosen || control is { IsChosen: true })
            state |= StyleState.Chosen;

        var computedStyle = _style?.GetComputedStyle(state);
        bool hasChanged = computedStyle != ComputedStyle || state != State;
        ComputedStyle = computedStyle;
        State = state;

        // A graphic without a style, such as an icon, moves down together with its control. The style of the control is
        // up to date, because objects are enabled and updated before their children.
        var offsetStyle = computedStyle ?? (control?.Object.Graphic as StyledGraphic)?.ComputedStyle;
        float downwardOffset = offsetStyle?.Text.DownwardOffset ?? 0; // Icons move as far as texts.
        if (!hasChanged && downwardOffset == DownwardOffset)
            return;

        DownwardOffset = downwardOffset;
        OnStyleChanged();
        MarkChanged();
    }

    /// <summary>Called when the computed style, the state or <see cref="DownwardOffset"/> has changed.</summary>
    protected virtual void OnStyleChanged() { }
}
