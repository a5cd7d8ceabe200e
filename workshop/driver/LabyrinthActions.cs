namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Core;
using Korvo.Game.Labyrinth;
using Korvo.LocalServer;

/// <summary>Plays in the labyrinth, for example <c>game.OpenLabyrinth().VisitCell(cell)</c>.</summary>
public static class LabyrinthActions
{
    extension(Driver game)
    {
        LabyrinthEntity CurrentLabyrinth => game.GetService<LabyrinthController>().LabyrinthEntity;

        /// <summary>
        /// Opens the labyrinth from the town. Continues the current run, or confirms the start of a new one.
        /// </summary>
        public Driver OpenLabyrinth()
        {
            game.Tap("Battle");
            if (Screen.CurrentNode == "MapScreenNode")
                Gallery.OpenNode(game, "ActivitiesScreenNode"); // After a mission, the button opens the map instead.

            // Arrows scroll the list of modes: "step" is the picture on both of them, and "after" is the right one.
            game.Tap("step").Wait(1);
            if (Screen.FindObjects("Enter").Length == 0)
                game.Tap("after").Wait(1); // A portrait window shows fewer modes at once.

            game.Tap("Enter");
            if (Screen.CurrentNode == "EnterLabyrinthPopupNode")
                game.Tap("Go in");
            return game.WaitForLabyrinth();
        }

        public Driver WaitForLabyrinth() =>
            game.WaitUntil(
                    () => Screen.CurrentNode == "LabyrinthScreenNode" && Screen.Windows.Contains("LabyrinthScreenView"),
                    "the labyrinth"
                )
                .WaitForIdle();

        /// <summary>Replaces the player's labyrinth by another one, whose run has not started yet.</summary>
        public Driver UnlockLabyrinth(string id)
        {
            game.Pair.RunTurn(turn => HandlerRegistry.Default.Commands["labyrinth"](turn, [id]));
            return game.WaitForIdle();
        }

        /// <summary>
        /// Taps the upper half of the object in a cell, because units in front of it can cover the lower half.
        /// </summary>
        public Driver TapCell(LabyrinthCell cell)
        {
            var dungeon = game.GetService<SpecialReactiveProperty<LabyrinthConstructor>>().Value;
            float height = cell.IsCellFurtherThanCurrent ? 0.6f : 0; // Cells behind the squad are empty.
            dungeon.SetCameraToposition(cell.LabyrinthCellBehaviour.Transform.Position);
            game.WaitForIdle();
            if (!cell.LabyrinthCellBehaviour)
                return game; // A new run has started meanwhile.
            return game.Tap(game.ToScreen(cell.LabyrinthCellBehaviour.Transform.Position + height * Vector3.UnitY));
        }

        /// <summary>The screen position of a point in the dungeon, which has its own camera.</summary>
        Vector2 ToScreen(Vector3 position) =>
            game.GetService<SpecialReactiveProperty<LabyrinthConstructor>>()
                .Value.GetUsedCamera()
                .WorldToScreen(position)
                .AsVector2();

        /// <summary>Moves the squad to a cell and does what it offers. Always chooses the first option.</summary>
        public Driver VisitCell(LabyrinthCell cell)
        {
            game.TapCell(cell);
            // A unit in front of the cell can receive the tap. The marker above the cell is never covered.
            if (game.GetService<LabyrinthController>().LabyrinthEntity.SelectedCell != cell)
                game.Tap(game.ToScreen(cell.LabyrinthCellBehaviour.CellTypeMarker.Position));

            if (cell is BattleLabyrinthCell)
            {
                game.Tap("Fight").Wait(2);
                return game.EnterArena().FightUntilResult().Tap("Continue").WaitForLabyrinth();
            }
            game.Tap("Go there").Wait(2); // The squad walks to the cell before its options appear.
            return game.ChooseFirstOption();
        }

        /// <summary>Chooses the first option in popups that cannot be closed without a choice.</summary>
        public Driver ChooseFirstOption()
        {
            var maze = game.GetService<LabyrinthController>();
            switch (Screen.CurrentNode)
            {
                case "AddLabyrinthUnitPopupNode":
                    game.Tap(maze.OfferedUnits[0].LocalizedName);
                    return game.Tap("Choose");
                case "AddBountyPopupNode":
                    return game.Tap(maze.OfferedBounties[0].Name).Tap("Choose");
                case "ResurrectUnitPopupNode" when maze.LabyrinthEntity.IsHaveInjuredUnits:
                    return game.Tap(maze.LabyrinthEntity.UnitsForResurrect[0].LocalizedName).Tap("Heal");
                case "ResurrectUnitPopupNode":
                    return game.Tap("Continue");
                default:
                    return game;
            }
        }

        /// <summary>
        /// Opens the labyrinth with a squad that has already paid for a cell of this type. Returns this cell.
        /// </summary>
        public LabyrinthCell OpenLabyrinthAtCell(LayrinthCellType cellType)
        {
            string cell = game.Pair.RunTurn(turn =>
            {
                var place = turn.Account.Labyrinth.Places.Find(place => place.Kind == cellType);
                turn.Account.Labyrinth.SelectCell(place);
                turn.Refresh(Remote.RemoteEventName.labyrinth_update);
                return place.Id;
            });
            return game.WaitForIdle().OpenLabyrinth().CurrentLabyrinth.GetCell(cell);
        }

        /// <summary>Moves the squad to a cell of this type, and stops at the choice that it offers.</summary>
        public Driver OpenCellChoice(LayrinthCellType cellType) =>
            game.TapCell(game.OpenLabyrinthAtCell(cellType)).Tap("Go there").Wait(2);

        /// <summary>Kills a hero of the squad, and opens his popup in the labyrinth.</summary>
        public Driver KillHeroAndOpenPopup()
        {
            game.Pair.RunTurn(turn =>
            {
                turn.Account.Labyrinth.Squad[0].Health = 0;
                turn.Refresh(Remote.RemoteEventName.labyrinth_update);
            });
            game.WaitForIdle().OpenLabyrinth();
            return game.Tap(game.CurrentLabyrinth.PlayerUnits.Find(unit => unit.CurrentHealh == 0).LocalizedName);
        }

        /// <summary>The cells to which the squad can move now.</summary>
        public List<LabyrinthCell> ReachableCells =>
            game.CurrentLabyrinth.LabyrinthCellsList.FindAll(cell => cell.IsNear);
    }
}
