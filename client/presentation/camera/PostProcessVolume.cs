namespace Korvo.Game.PostProcess;

using Korvo.Engine;

/// <summary>The halos around lamps and fires in a scene. A component of the camera or an object below it.</summary>
public sealed class PostProcessVolume : Component
{
    protected override void Created() => ApplyToCamera();

    protected override void OnEnabled() => ApplyToCamera();

    protected override void OnDisabled() => ApplyToCamera();

    void ApplyToCamera() => Object.GetComponentInParent<Camera>().DrawsHalos = IsActiveAndEnabled;
}
