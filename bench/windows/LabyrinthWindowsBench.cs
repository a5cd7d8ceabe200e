/*
 * Visits the labyrinth once and then measures its entrance windows, the card of a squad member and
 * three popups that belong to cells. The later measurements enter the labyrinth during preparation
 * and return the message that opens the popup, so entering is not part of the returned action.
 */
namespace Korvo.Bench;

using Korvo.Const;
using Korvo.Game.Labyrinth;
using Korvo.UI;

/// <summary>Measures the labyrinth's windows, after the labyrinth itself has been loaded.</summary>
static class LabyrinthWindowsBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        game.OpenLabyrinth().ReturnToTown();

        game.MeasureOpening("dungeon", () => DrawnGame.PrepareMessage(game, "try_open_labyrinth"));
        game.MeasureOpening("gate", () => DrawnGame.PrepareMessage(game, "show_enter_labyrinth_confirm"));
        game.MeasureOpening(
            "squad member",
            () =>
            {
                // The labyrinth is opened before the argument with PlayerUnits[0] is evaluated, so
                // the unit comes from the opened labyrinth. The squad must not be empty.
                game.OpenLabyrinth()
                    .GetService<CacheDataController>()
                    .AddCacheData(
                        UIConst.SELECTED_LABYRINTH_UNIT_CACHE_NAME,
                        game.GetService<LabyrinthController>().LabyrinthEntity.PlayerUnits[0]
                    );
                return DrawnGame.PrepareMessage(game, "ShowLabyrinthUnitInfoPopupNode");
            }
        );
        var popups = new[]
        {
            ("tent", LayrinthCellType.unit, "ShowAddUnitToSquadPopupNode"),
            ("relic", LayrinthCellType.bounty, "ShowAddBountyPopupNode"),
            ("phoenix", LayrinthCellType.resurrection, "ShowResurrectPopupNode"),
        };
        // The function enters a labyrinth at a cell of the type that the popup belongs to.
        // Choosing the first option closes the popup.
        foreach (var (name, cell, message) in popups)
            game.MeasureOpening(
                name,
                () =>
                {
                    game.UnlockLabyrinth("labyrinth_2").OpenLabyrinthAtCell(cell); // A hero can be hired only once.
                    // Keeps what still happens after entering out of the popup's measurement.
                    game.WaitForIdle();
                    return DrawnGame.PrepareMessage(game, message);
                },
                close: () => game.ChooseFirstOption()
            );
    }
}
