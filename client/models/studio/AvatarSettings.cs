namespace KorvoUnitAvatarMaking;

using System.Numerics;
using Korvo.Engine;

/// <summary>How large portraits are, in pixels.</summary>
public struct AvatarSettings
{
    [Authored]
    public Vector2 AvatarSize;
}
