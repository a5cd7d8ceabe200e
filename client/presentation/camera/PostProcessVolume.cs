namespace Korvo.Game.PostProcess;

using Korvo.Engine;

/// <summary>
/// What a scene adds to the finished picture of the camera that this stands on or below: the glow in the air around
/// lamps and fires.
/// </summary>
public sealed class PostProcessVolume : Component
{
    protected override void Created() => Apply();

    protected override void OnEnabled() => Apply();

    protected override void OnDisabled() => Apply();

    void Apply() => Object.GetUp<Camera>().DrawsHalos = IsActiveAndEnabled;
}
