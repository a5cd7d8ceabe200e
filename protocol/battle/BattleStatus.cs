namespace Korvo.Const.Battle;

/// <summary>The phases of a battle. In WaitingForOpponent, the players place their heroes.</summary>
public enum BattleStatus
{
    Init = 0,
    Prepare = 10,
    WaitingForOpponent = 20,
    UpdateStart = 25,
    Update = 30,
    UpdateEnd = 34,
    End = 40,
    Destroy = 50,
}
