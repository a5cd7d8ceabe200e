namespace Korvo.App;

using Korvo.Engine;

/// <summary>The light at the edges of characters in a scene.</summary>
public sealed class RimLightSettings
{
    public bool UseRimLight;
    public Color RimLightColor;
    public float RimLightScale = 5;
    public float RimLightPower = 6;
    public float RimLightSize = 0.1f;
    public float RimLightBlend = 2;
}
