namespace Korvo.LocalServer;

/// <summary>
/// The methods of <see cref="Battle"/> that players call. Stored as numbers, so add new ones at the end.
/// </summary>
enum BattleCommandType
{
    AddHero,
    MoveHero,
    RemoveHero,
    SwapHeroes,
    ConfirmPlacement,
    CastSpell,
    GiveUp,
    ShowEmoticon,
    ResetPlacement,
    PlaceAutomatically,
    DeclareWinner,
    TeleportUnit,
    KillUnit,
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
            case BattleCommandType.AddHero:
                battle.AddHero(side, What, Cell);
                break;
            case BattleCommandType.MoveHero:
                battle.MoveHero(side, What, Cell);
                break;
            case BattleCommandType.RemoveHero:
                battle.RemoveHero(side, What);
                break;
            case BattleCommandType.SwapHeroes:
                battle.SwapHeroes(side, What, Other);
                break;
            case BattleCommandType.ConfirmPlacement:
                battle.ConfirmPlacement(side);
                break;
            case BattleCommandType.CastSpell:
                battle.CastSpell(side, What, Number, Cell);
                break;
            case BattleCommandType.GiveUp:
                battle.GiveUp(side);
                break;
            case BattleCommandType.ShowEmoticon:
                battle.ShowEmoticon(side, What, Number);
                break;
            case BattleCommandType.ResetPlacement:
                battle.ResetPlacement(side);
                break;
            case BattleCommandType.PlaceAutomatically:
                battle.PlaceAutomatically(side);
                break;
            case BattleCommandType.DeclareWinner:
                battle.DeclareWinner(side);
                break;
            case BattleCommandType.TeleportUnit:
                battle.TeleportUnit(side, What, Cell);
                break;
            case BattleCommandType.KillUnit:
                battle.KillUnit(side, What);
                break;
        }
    }
}
