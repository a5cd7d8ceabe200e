namespace Korvo.Game.PostProcess;

using Korvo.Engine;

/// <summary>The halos around lamps and fires in a scene. A component of the camera or an object below it.</summary>
public sealed class PostProcessVolume : Component
{
    protected override void Created() => Apply();

    protected override void OnEnabled() => Apply();

    protected override void OnDisabled() => Apply();

    void Apply() => Object.GetComponentInParent<Camera>().DrawsHalos = IsActiveAndEnabled;
}
