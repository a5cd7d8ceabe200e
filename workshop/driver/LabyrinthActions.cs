namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Core;
using Korvo.Game.Labyrinth;
using Korvo.LocalServer;

/// <summary>The way through the labyrinth: <c>game.OpenLabyrinth().WalkTo(cell)</c>.</summary>
public static class LabyrinthActions
{
    extension(Driver game)
    {
        LabyrinthEntity Run => game.Get<LabyrinthController>().LabyrinthEntity;

        /// <summary>
        /// Goes from the town into the labyrinth: into the run that has begun, or past the question whether to begin
        /// one.
        /// </summary>
        public Driver OpenLabyrinth()
        {
            game.Tap("Battle");
            if (Screen.CurrentNode == "MapScreenNode")
                Gallery.Open(game, "ActivitiesScreenNode"); // After a mission the button leads straight to the map.
            game.Tap("step").Wait(1);
            if (Screen.Find("Enter").Length == 0)
                game.Tap("after").Wait(1); // An upright window shows fewer ways to play at once.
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

        /// <summary>Gives the player another labyrinth than the saved game has; its run is still to begin.</summary>
        public Driver UnlockLabyrinth(string id)
        {
            game.Pair.RunTurn(turn => HandlerRegistry.Default.Commands["labyrinth"](turn, [id]));
            return game.WaitForIdle();
        }

        /// <summary>
        /// Taps the upper half of whatever stands in a cell: further down, whoever stands in the cell before it may be in
        /// the way.
        /// </summary>
        public Driver TapCell(LabyrinthCell cell)
        {
            var dungeon = game.Get<SpecialReactiveProperty<LabyrinthConstructor>>().Value;
            float height = cell.IsCellFurtherThanCurrent ? 0.6f : 0; // Nothing is left in those behind the squad.
            dungeon.SetCameraToposition(cell.LabyrinthCellBehaviour.Transform.Position);
            game.WaitForIdle();
            if (!cell.LabyrinthCellBehaviour)
                return game; // A new run has taken the place of this one.
            return game.Tap(game.ToScreen(cell.LabyrinthCellBehaviour.Transform.Position + height * Vector3.UnitY));
        }

        /// <summary>Where the window shows a place of the dungeon.</summary>
        Vector2 ToScreen(Vector3 place) =>
            game.Get<SpecialReactiveProperty<LabyrinthConstructor>>()
                .Value.GetUsedCamera()
                .WorldToScreen(place)
                .AsVector2();

        /// <summary>Goes there and does what the cell is there for, choosing the first of everything.</summary>
        public Driver WalkTo(LabyrinthCell cell)
        {
            game.TapCell(cell);
            // Somebody who stands before it can take the tap; its sign is above them all.
            if (game.Get<LabyrinthController>().LabyrinthEntity.SelectedCell != cell)
                game.Tap(game.ToScreen(cell.LabyrinthCellBehaviour.CellTypeMarker.Position));
            game.Tap(cell is BattleLabyrinthCell ? "Fight" : "Go there").Wait(2);
            return cell is BattleLabyrinthCell
                ? game.EnterArena().FightToTheEnd().Tap("Continue").WaitForLabyrinth()
                : game.ChooseFirst();
        }

        /// <summary>Chooses the first in the popups that cannot be left without a choice.</summary>
        public Driver ChooseFirst()
        {
            var maze = game.Get<LabyrinthController>();
            switch (Screen.CurrentNode)
            {
                case "AddLabyrinthUnitPopupNode":
                    game.Tap(maze.OfferedUnits[0].LocalizedName);
                    return game.Tap("Take along");
                case "AddBountyPopupNode":
                    return game.Tap(maze.OfferedBounties[0].Name).Tap("Take along");
                case "ResurrectUnitPopupNode" when maze.LabyrinthEntity.IsHaveInjuredUnits:
                    return game.Tap(maze.LabyrinthEntity.UnitsForResurrect[0].LocalizedName).Tap("Heal");
                case "ResurrectUnitPopupNode":
                    return game.Tap("Continue");
                default:
                    return game;
            }
        }

        /// <summary>
        /// Into the labyrinth, where the squad has chosen a cell of this kind already and paid for it.
        /// </summary>
        public LabyrinthCell OpenChosen(LayrinthCellType kind)
        {
            string cell = game.Pair.RunTurn(turn =>
            {
                var place = turn.Account.Labyrinth.Places.Find(place => place.Kind == kind);
                turn.Account.Labyrinth.Choose(place);
                turn.Refresh(Remote.RemoteEventName.labyrinth_update);
                return place.Id;
            });
            return game.WaitForIdle().OpenLabyrinth().Run.GetCell(cell);
        }

        /// <summary>Goes into a cell of this kind, up to the choice that it offers.</summary>
        public Driver OpenChoice(LayrinthCellType kind) => game.TapCell(game.OpenChosen(kind)).Tap("Go there").Wait(2);

        /// <summary>Into the labyrinth and to one of the squad who has fallen there.</summary>
        public Driver OpenFallenHero()
        {
            game.Pair.RunTurn(turn =>
            {
                turn.Account.Labyrinth.Squad[0].Health = 0;
                turn.Refresh(Remote.RemoteEventName.labyrinth_update);
            });
            game.WaitForIdle().OpenLabyrinth();
            return game.Tap(game.Run.PlayerUnits.Find(unit => unit.CurrentHealh == 0).LocalizedName);
        }

        /// <summary>The cells to which the squad can go now.</summary>
        public List<LabyrinthCell> ReachableCells => game.Run.LabyrinthCellsList.FindAll(cell => cell.IsNear);
    }
}
