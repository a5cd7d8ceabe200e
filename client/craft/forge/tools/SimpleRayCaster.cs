namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>
/// Finds the objects under the pointer once per frame, for all parts of the forge. Its object must come before the
/// objects that use the result.
/// </summary>
public sealed class SimpleRayCaster : Component
{
    const float MaxDistance = 100;
    const int MaxHits = 32;

    // Static, because there is only one pointer. OnDisabled clears the hits, so that nothing outlives the scene.
    static readonly RayHit[] _hits = new RayHit[MaxHits];
    static readonly List<UiHit> _uiHits = [];
    static int _count;

    [Authored]
    Camera _camera;

    /// <summary>The nearest hit, and not only its transform; empty if there is none.</summary>
    public static RayHit HitTransform => _count > 0 ? _hits[0] : default;

    protected override void Frame() =>
        _count = Physics.Raycast(_camera.ScreenPointToRay(PlayerInput.Pointer), MaxDistance, _hits);

    protected override void OnDisabled()
    {
        Array.Clear(_hits);
        _uiHits.Clear();
        _count = 0;
    }

    /// <summary>Finds the nearest object that has this component on itself or on a parent.</summary>
    /// <param name="index">
    /// The number of nearer objects without this component; -1 if nothing was found. Nothing uses it yet.
    /// </param>
    public static bool TryGetHitComponent<T>(out T component, out int index)
        where T : class
    {
        for (index = 0; index < _count; index++)
        {
            component = _hits[index].Object.GetComponentInParent<T>();
            if (component != null)
                return true;
        }

        component = null;
        index = -1;
        return false;
    }

    [Unused]
    public static bool TryGetHit(out RayHit hit)
    {
        hit = HitTransform;
        return _count > 0;
    }

    public static bool TryGetHitTransform(out Transform transform)
    {
        transform = _count > 0 ? _hits[0].Object.Transform : null;
        return _count > 0;
    }

    public static bool CheckPointerOverUI()
    {
        UiInput.RaycastAll(PlayerInput.Pointer, _uiHits);
        return _uiHits.Count > 0;
    }
}
