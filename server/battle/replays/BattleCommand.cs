namespace Korvo.LocalServer;

enum BattleCommandType
{
    Add,
    Move,
    Remove,
    Swap,
    Ready,
    Cast,
    GiveUp,
    ShowFace,
    TakeBack,
    Hurry,
    Win,
    Displace,
    Kill,
}

/// <summary>A command that a player has given in a battle.</summary>
/// <param name="Step">The last step before the command.</param>
/// <param name="What">The id of a hero, a spell or an emoticon.</param>
/// <param name="Number">The slot of a spell, or the number of steps until an emoticon appears.</param>
readonly record struct BattleCommand(
    int Step,
    int Side,
    BattleCommandType Act,
    string What,
    string Other,
    GridPosition Cell,
    int Number
)
{
    public void Execute(Battle battle)
    {
        var side = battle.Sides[Side];
        switch (Act)
        {
            case BattleCommandType.Add:
                battle.AddHero(side, What, Cell);
                break;
            case BattleCommandType.Move:
                battle.MoveHero(side, What, Cell);
                break;
            case BattleCommandType.Remove:
                battle.RemoveHero(side, What);
                break;
            case BattleCommandType.Swap:
                battle.SwapHeroes(side, What, Other);
                break;
            case BattleCommandType.Ready:
                battle.ConfirmPlacement(side);
                break;
            case BattleCommandType.Cast:
                battle.CastSpell(side, What, Number, Cell);
                break;
            case BattleCommandType.GiveUp:
                battle.GiveUp(side);
                break;
            case BattleCommandType.ShowFace:
                battle.ShowEmoticon(side, What, Number);
                break;
            case BattleCommandType.TakeBack:
                battle.ResetPlacement(side);
                break;
            case BattleCommandType.Hurry:
                battle.PlaceAutomatically(side);
                break;
            case BattleCommandType.Win:
                battle.DeclareWinner(side);
                break;
            case BattleCommandType.Displace:
                battle.TeleportUnit(side, What, Cell);
                break;
            case BattleCommandType.Kill:
                battle.KillUnit(side, What);
                break;
        }
    }
}
