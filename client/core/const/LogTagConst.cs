namespace Korvo.Const;

/// <summary>Tags of log records.</summary>
[Unused]
public static class LogTagConst
{
    public const string BATTLE_REMOTE = "BattleRemote";
}
