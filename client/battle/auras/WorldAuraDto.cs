namespace Korvo.Battle;

using System.Numerics;

/// <summary>An aura on the ground.</summary>
public sealed class WorldAuraDto
{
    /// <summary>The visual id of the aura.</summary>
    public string AuraBattleId;

    public Vector3 Position;

    /// <summary>How far the aura reaches, in cells.</summary>
    public float Radius;

    public bool Loop;
}
