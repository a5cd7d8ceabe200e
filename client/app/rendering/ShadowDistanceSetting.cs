namespace Korvo.App;

using Korvo.Engine;

/// <summary>The shadow settings of a scene for one graphics level.</summary>
public sealed class ShadowDistanceSetting
{
    [Authored]
    public GraphicLevelTypes GraphicLevelType;

    [Authored]
    public bool enableShadow = true;

    /// <summary>The distance from the camera up to which there are shadows, in metres.</summary>
    [Authored]
    public float Distance;
    public float ShadowSoftness = 0.5f;
}
