namespace Korvo.GameInput.Raycast;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.UI;

/// <summary>One thing under the pointer.</summary>
public sealed class RaycastObj
{
    public Vector3 point;

    /// <summary>Where the hit lies in the window; only for the interface.</summary>
    public Vector2 ScreenPoint;

    /// <summary>How far the hit is from the camera; only for the world.</summary>
    public float distance;
    public Transform transform;
    public RaycastObjectType raycastObjectType;
}

public enum RaycastObjectType
{
    WorldObject = 0,
    UIObject = 1,
}

public static class RaycastObjExtensions
{
    /// <summary>The frontmost hit on the layer of that name, or null.</summary>
    public static RaycastObj FirstOn(this List<RaycastObj> hits, string layerName)
    {
        int layer = Names.Layer(layerName);
        foreach (var hit in hits)
            if (hit.transform.Object.Layer == layer)
                return hit;
        return null;
    }

    /// <summary>A popup has been opened over the world there, so nothing that is let go is meant for it.</summary>
    public static bool IsUnderPopup(this List<RaycastObj> hits) =>
        hits.FirstOn(LayersConst.UI_LAYER)?.transform.Object.GetUp<BaseWindow>()
            is DialogWindow
                or { TotalDepth: >= (int)DepthLevels.PopupWindow };
}
