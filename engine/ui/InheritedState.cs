namespace Korvo.Engine;

/// <summary>The combined effect of all groups and masks on a graphic.</summary>
public readonly record struct InheritedState(float Alpha, bool BlocksRaycasts, bool Interactable, RectMask Mask)
{
    static readonly InheritedState None = new(1, true, true, null);

    /// <summary>Returns the effect on a canvas. Groups and masks also affect a canvas with its own sorting.</summary>
    internal static InheritedState GetForCanvas(Canvas canvas)
    {
        var parent = canvas.Transform.Parent;
        var above = parent == null ? None : GetForObject(parent.Object);
        return canvas.IgnoresMasks ? above with { Mask = null } : above;
    }

    internal static InheritedState GetForObject(SceneObject o) =>
        (o.Transform.Parent == null ? None : GetForObject(o.Transform.Parent.Object)).ApplyGroupsAndMasks(o);

    internal InheritedState ApplyGroupsAndMasks(SceneObject o)
    {
        var result = this;
        foreach (var c in o.Components)
        {
            if (c is CanvasGroup { Enabled: true } group)
            {
                var from = group.IgnoresParents ? None with { Mask = Mask } : result;
                result = new(
                    from.Alpha * group.Alpha,
                    from.BlocksRaycasts && group.BlocksRaycasts,
                    from.Interactable && group.Interactable,
                    from.Mask
                );
            }
            else if (c is RectMask { Enabled: true } mask)
                result = result with { Mask = mask };
        }
        return result;
    }
}
