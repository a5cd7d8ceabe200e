namespace Korvo.GameInput.Raycast;

using System.Numerics;
using Korvo.Engine;

/// <summary>Finds the elements of the interface under the pointer.</summary>
public sealed class UIRaycaster : IRaycaster
{
    readonly List<UiHit> _raycastResults = [];

    public RaycastObj[] GetRaycast(Vector2 position)
    {
        UiInput.RaycastAll(position, _raycastResults);
        _raycastResults.RemoveAll(hit => hit.Object.Layer != LayerNames.Ui);
        var result = new RaycastObj[_raycastResults.Count];
        for (int i = 0; i < result.Length; i++)
        {
            result[i] = new()
            {
                point = UiSpace.ToWorld(position),
                ScreenPoint = position,
                transform = _raycastResults[i].Object.Transform,
                raycastObjectType = RaycastObjectType.UIObject,
            };
        }
        _raycastResults.Clear(); // Otherwise the list would keep the last battle in memory.
        return result;
    }
}
