namespace Korvo.LocalServer;

/// <summary>Decides which side wins a fight. The first decision counts.</summary>
sealed class FightOutcome(BattleGrid grid)
{
    public BattleTeamEnum Winner { get; private set; }

    public void SetWinner(BattleTeamEnum team)
    {
        if (Winner == BattleTeamEnum.NONE)
            Winner = team;
    }

    /// <summary>Makes the other side win if all units of a team are dead.</summary>
    public void CheckDefeat(BattleTeamEnum team)
    {
        if (!grid.Units.Exists(unit => unit.Team == team && unit.IsAlive))
            SetWinner(team == BattleTeamEnum.TEAM_ONE ? BattleTeamEnum.TEAM_TWO : BattleTeamEnum.TEAM_ONE);
    }
}
