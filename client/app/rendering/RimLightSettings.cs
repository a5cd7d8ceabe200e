namespace Korvo.App;

using Korvo.Engine;

/// <summary>The light along the silhouettes of a scene's characters.</summary>
public sealed class RimLightSettings
{
    public bool UseRimLight;
    public Color RimLightColor;
    public float RimLightScale = 5;
    public float RimLightPower = 6;
    public float RimLightSize = 0.1f;
    public float RimLightBlend = 2;
}
