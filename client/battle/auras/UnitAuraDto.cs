namespace Korvo.Battle;

/// <summary>The data for showing an aura on a unit.</summary>
public sealed class UnitAuraDto
{
    /// <summary>The visual id of the aura.</summary>
    public string Id;

    public string CasterUid;
    public string TargetUid;

    /// <summary>In cells.</summary>
    public float Radius;

    public string Tag;

    [Unused]
    public string AuraBattleId => $"{TargetUid}_{Id}";
}
