namespace Korvo.Engine;

/// <summary>The combined effect of all groups and masks on a graphic.</summary>
public readonly record struct InheritedState(float Alpha, bool BlocksRaycasts, bool Interactable, RectMask Mask)
{
    static readonly InheritedState None = new(Alpha: 1, BlocksRaycasts: true, Interactable: true, Mask: null);

    /// <summary>Returns the effect of the groups and masks above an object, without its own ones.</summary>
    internal static InheritedState GetAbove(SceneObject o)
    {
        var parent = o.Transform.Parent;
        if (parent == null)
            return None;

        var above = GetForObject(parent.Object);
        bool ignoresMask = above.Mask != null && Canvas.IgnoresMasksAbove(o);
        return ignoresMask ? above with { Mask = null } : above;
    }

    internal static InheritedState GetForObject(SceneObject o) => GetAbove(o).ApplyGroupsAndMasks(o);

    internal InheritedState ApplyGroupsAndMasks(SceneObject o)
    {
        var result = this;
        foreach (var c in o.Components)
        {
            if (c is CanvasGroup { Enabled: true } group)
            {
                result = new(
                    result.Alpha * group.Alpha,
                    result.BlocksRaycasts && group.BlocksRaycasts,
                    result.Interactable && group.Interactable,
                    result.Mask
                );
            }
            else if (c is RectMask { Enabled: true } mask)
                result = result with { Mask = mask }; // It knows the masks around it, see RectMask.Outer.
        }
        return result;
    }
}
