namespace Korvo.UnitAvatarMaking;

using System.Numerics;
using Korvo.Engine;

/// <summary>A light of the studio. While it is enabled, it is part of the camera's lighting.</summary>
public sealed class PhotoLight : Component
{
    public PhotoLightType Type;
    public float Intensity;
    public Color Color;

    /// <summary>For the sun: the width of the area in which it casts shadows; 0 for no shadows.</summary>
    public float Range;

    public Lighting AddTo(Lighting lighting)
    {
        var light = new Vector3(Color.R, Color.G, Color.B) * Intensity;
        return Type switch
        {
            PhotoLightType.Sun => lighting with
            {
                Sun = light,
                ToSun = -Transform.Forward,
                ShadowSpan = Range,
                Focus = Transform.Position,
            },
            PhotoLightType.Sky => lighting with { Sky = light },
            PhotoLightType.Ground => lighting with { Ground = light },
            _ => lighting with { Rim = light },
        };
    }
}

public enum PhotoLightType
{
    Sun,
    Sky,
    Ground,
    Rim,
}
