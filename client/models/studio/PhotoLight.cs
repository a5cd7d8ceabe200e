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

    public Lighting AddTo(Lighting mood)
    {
        var light = new Vector3(Color.R, Color.G, Color.B) * Intensity;
        return Type switch
        {
            PhotoLightType.Sun => mood with
            {
                Sun = light,
                ToSun = -Transform.Forward,
                ShadowSpan = Range,
                Focus = Transform.Position,
            },
            PhotoLightType.Sky => mood with { Sky = light },
            PhotoLightType.Ground => mood with { Ground = light },
            _ => mood with { Rim = light },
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
