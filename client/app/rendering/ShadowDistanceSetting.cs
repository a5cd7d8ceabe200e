namespace Korvo.App;

using Korvo.Engine;

/// <summary>The shadows of a scene at one level of graphics.</summary>
public sealed class ShadowDistanceSetting
{
    [Authored]
    public GraphicLevelTypes GraphicLevelType;

    [Authored]
    public bool enableShadow = true;

    /// <summary>From the camera, in metres.</summary>
    [Authored]
    public float Distance;
    public float ShadowSoftness = 0.5f;
}
