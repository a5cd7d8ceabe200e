namespace Korvo.App;

/// <summary>The shadows of a scene at one level of graphics.</summary>
public sealed class ShadowDistanceSetting
{
    public GraphicLevelTypes GraphicLevelType;
    public bool enableShadow = true;

    /// <summary>From the camera, in metres.</summary>
    public float Distance;
    public float ShadowSoftness = 0.5f;
}
