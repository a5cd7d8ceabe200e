namespace Korvo.Remote;

/// <summary>The reply to moving a hero: the way it will walk, and whom it goes for.</summary>
public sealed class BattleUnitCallbackModel : RemoteModel
{
    public string Uid;
    public BattleUnitPerk[] Perks;
    public string TargetUnitId;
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
