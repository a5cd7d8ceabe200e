namespace Korvo.Battle;

/// <summary>An aura on a unit, as those who show it know it.</summary>
public sealed class UnitAuraDto
{
    /// <summary>The id of the aura's look.</summary>
    public string Id;

    public string CasterUid;
    public string TargetUid;

    /// <summary>How far the aura reaches, in cells.</summary>
    public float Radius;

    public string Tag;

    [Unused]
    public string AuraBattleId => $"{TargetUid}_{Id}";
}
