namespace Korvo.Battle;

using System.Numerics;

/// <summary>The data for showing an aura on the ground.</summary>
public sealed class WorldAuraDto
{
    /// <summary>The visual id of the aura.</summary>
    public string AuraBattleId;

    public Vector3 Position;

    /// <summary>In cells.</summary>
    public float Radius;

    public bool Loop;
}
