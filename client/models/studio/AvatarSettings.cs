namespace KorvoUnitAvatarMaking;

using System.Numerics;

/// <summary>How large portraits are, in pixels.</summary>
public struct AvatarSettings
{
    public Vector2 AvatarSize;
}
