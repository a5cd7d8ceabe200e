namespace KorvoUnitAvatarMaking;

using System.Numerics;
using Korvo.Engine;

/// <summary>The size of portraits, in pixels.</summary>
public struct AvatarSettings
{
    [Authored]
    public Vector2 AvatarSize;
}
