namespace Korvo.Battle;

/// <summary>The states of the search for an opponent. Screens compare with these texts.</summary>
public static class MatchmakingState
{
    public const string NONE = "None";
    public const string INIT = "INIT";
    public const string SEARCH_OPPONENT = "SearchOpponent";
    public const string BATTLE_COUNTDOWN = "BattleCountdown";
    public const string START_BATTLE = "StartBattle";
    public const string BATTLE_LEAVE = "BattleLeave";
}
