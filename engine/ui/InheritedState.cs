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

    internal static InheritedState GetForObject(SceneObject o)
    {
        var parent = o.Transform.Parent;
        var above = parent == null ? None : GetForObject(parent.Object);
        return above.ApplyGroupsAndMasks(o);
    }

    internal InheritedState ApplyGroupsAndMasks(SceneObject o)
    {
        var result = this;
        foreach (var c in o.Components)
        {
            if (c is CanvasGroup { Enabled: true } group)
            {
                // A group that ignores the groups above it is still clipped by the masks above it.
                var above = group.IgnoresParents ? None with { Mask = Mask } : result;
                result = new(
                    above.Alpha * group.Alpha,
                    above.BlocksRaycasts && group.BlocksRaycasts,
                    above.Interactable && group.Interactable,
                    above.Mask
                );
            }
            else if (c is RectMask { Enabled: true } mask)
                result = result with { Mask = mask };
        }
        return result;
    }
}
