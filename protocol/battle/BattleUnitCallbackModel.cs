namespace Korvo.Remote;

/// <summary>The reply to moving a hero on the grid: his first target in the fight, and his path to it.</summary>
public sealed class BattleUnitCallbackModel : RemoteModel
{
    public string Uid;
    public BattleUnitPerk[] Perks;
    public string TargetUnitId;

    /// <summary>The path in reverse order. Empty against players, because it would reveal their heroes.</summary>
    public List<Vector2> PositionPath;
    public Vector2 StartPos;
}

public sealed class BattleUnitPerk
{
    public string Id;
    public string Name;
    public string Icon;
    public string Description;
    public bool Passive;
    public int Energy;
    public int Cooldown;
}
