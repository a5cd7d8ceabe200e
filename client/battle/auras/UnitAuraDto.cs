namespace Korvo.Battle;

/// <summary>An aura on a unit, with the data that is needed to show it.</summary>
public sealed class UnitAuraDto
{
    /// <summary>The visual id of the aura.</summary>
    public string Id;

    public string CasterUid;
    public string TargetUid;

    /// <summary>How far the aura reaches, in cells.</summary>
    public float Radius;

    public string Tag;

    [Unused]
    public string AuraBattleId => $"{TargetUid}_{Id}";
}
