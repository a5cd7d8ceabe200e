namespace Korvo.GameInput.Raycast;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.UI;

/// <summary>An object under the pointer.</summary>
public sealed class RaycastObj
{
    public Vector3 point;

    /// <summary>The position of the hit in the window. Only set for the interface.</summary>
    public Vector2 ScreenPoint;

    /// <summary>The distance from the camera. Only set for objects in the world.</summary>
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
    /// <summary>Returns the frontmost hit on the layer with this name; null if there is none.</summary>
    public static RaycastObj FindFirstOnLayer(this List<RaycastObj> hits, string layerName)
    {
        int layer = LayerNames.GetLayer(layerName);
        foreach (var hit in hits)
        {
            if (hit.transform.Object.Layer == layer)
                return hit;
        }
        return null;
    }

    /// <summary>Whether a popup covers the world at the pointer. A release is then not meant for the world.</summary>
    public static bool IsUnderPopup(this List<RaycastObj> hits) =>
        hits.FindFirstOnLayer(LayersConst.UI_LAYER)?.transform.Object.GetComponentInParent<BaseWindow>()
            is DialogWindow
                or { TotalDepth: >= (int)DepthLevels.PopupWindow };
}
