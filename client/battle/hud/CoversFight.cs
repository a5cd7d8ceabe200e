namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>
/// Stands on a part of the interface that lies over the fight. As long as it is there, the camera keeps the fighters
/// clear of it.
/// </summary>
public sealed class CoversFight : Component
{
    FightCamera _camera;

    [Inject]
    void Construct([Id("camera3d")] Camera camera = null) => _camera = camera?.Get<FightCamera>();

    protected override void OnEnabled() => _camera?.Covers.Add(Object.Rect);

    protected override void OnDisabled() => _camera?.Covers.Remove(Object.Rect);
}
