namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>Marks a part of the UI that covers the fight. The camera keeps the units out of its area.</summary>
public sealed class CoversFight : Component
{
    FightCamera _camera;

    [Inject]
    void Construct([Id("camera3d")] Camera camera = null) => _camera = camera?.GetComponent<FightCamera>();

    protected override void OnEnabled() => _camera?.Covers.Add(Object.Rect);

    protected override void OnDisabled() => _camera?.Covers.Remove(Object.Rect);
}
