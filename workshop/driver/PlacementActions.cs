namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.GameInput.Raycast;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Places heroes before a round with the pointer, for example game.PlaceHeroes().StartRound().</summary>
public static class PlacementActions
{
    const string PlacementNode = "PreBattleScreen";
    const int DragFrames = 12;

    /// <summary>Whether the arena is open. It can close while a hero is being dragged.</summary>
    public static bool IsOpen => SceneObject.FindActiveComponents<GhostsController>() is [_];

    public static GhostsController Ghosts => SceneObject.FindActiveComponents<GhostsController>().Single();
    public static IGridManager Grid => GetService<IGridManager>();
    public static RemoteBattleModel Battle => GetService<RemoteBattleModel>();

    /// <summary>A service of the current battle.</summary>
    public static T GetService<T>() => Ghosts.Object.Scene.Container.Resolve<T>();

    /// <summary>The living heroes who are not placed, the strongest first.</summary>
    public static GhostUnit[] UnplacedHeroes =>
        [
            .. Ghosts
                .Ghosts.Where(ghost => !ghost.IsGhostOnField && ghost.PlayerUnit.UnitHP.Value > 0)
                .OrderByDescending(ghost => ghost.PlayerUnit.GearScore),
        ];

    public static GridPosition GetCell(GhostUnit hero) => Grid.GetCellPosition(hero.Transform.Position);

    public static Vector2 GetScreenPoint(GridPosition cell) => ToScreen(Grid.GetCellWorldPosition(cell));

    public static SceneObject GetCard(GhostUnit hero) => Ghosts.GetGhostCard(hero.UnitId).Object;

    static Vector2 ToScreen(Vector3 world) => Camera.Main.WorldToScreen(world).AsVector2();

    /// <summary>The offset from the hero to the nearest point where no other hero covers him.</summary>
    static Vector3 GetGripOffset(GhostUnit hero)
    {
        if (!hero.IsGhostOnField)
            return Vector3.Zero;

        var offsets = Enumerable.Range(0, 8).Select(step => new Vector3(0, 0, 0.3f * step));
        return offsets.FirstOrDefault(IsHeroInFront);

        bool IsHeroInFront(Vector3 offset)
        {
            var hits = new WorldRaycaster().GetRaycast(ToScreen(hero.Transform.Position + offset));
            return hits?[0].transform == hero.Transform;
        }
    }

    extension(Driver game)
    {
        /// <summary>Waits until the heroes' cards are there and the camera has stopped.</summary>
        public Driver WaitForPlacement()
        {
            game.Pair.WaitUntil(
                () =>
                    Screen.CurrentNode == PlacementNode
                    && Ghosts.Ghosts is [_, ..] all
                    && all.All(ghost => Ghosts.GetGhostCard(ghost.UnitId)),
                "the heroes' cards"
            );
            return game.Wait(2).WaitForIdle();
        }

        /// <summary>Fills the field with the strongest heroes: melee heroes in front, the others behind them.</summary>
        public Driver PlaceHeroes(int maxHeroes = int.MaxValue)
        {
            game.WaitForPlacement();
            int room = Battle.DeckModel.UnitMaxCount.Value - Battle.DeckModel.Placed.Count();
            foreach (var hero in UnplacedHeroes.Take(Math.Min(room, maxHeroes)))
            {
                // The enemies are where X is high.
                bool isMelee = hero.PlayerUnit.ClassRole?.UnitClass is "warrior" or "tank" or "assassin";
                var freeCells = WorldGrid.AllCells(Grid.GridSize).Where(Ghosts.CheckCellToSpawn);
                var bestCell = freeCells.MinBy(cell => (isMelee ? -cell.X : cell.X, GetDistanceFromMiddle(cell)));
                game.PlaceHero(hero, bestCell);
            }
            return game;

            // Twice the distance from the middle row, because that row can lie between two cells.
            static int GetDistanceFromMiddle(GridPosition cell) => Math.Abs(2 * cell.Y + 1 - Grid.GridSize.Y);
        }

        /// <summary>Drags a hero to a cell, either from his card or from his cell.</summary>
        public Driver PlaceHero(GhostUnit hero, GridPosition cell)
        {
            var grip = GetGripOffset(hero);
            return game.PickUpHero(hero)
                .DragPointerTo(() => ToScreen(Grid.GetCellWorldPosition(cell) + grip))
                .ReleasePointer();
        }

        /// <summary>Starts the round, even if more heroes could be placed.</summary>
        public Driver StartRound()
        {
            game.Tap("Fight!");
            return DialogWindow.IsAnyShowed ? game.Tap("Yes") : game;
        }

        /// <summary>Presses the hero's card, or the hero himself if he is on the field.</summary>
        public Driver PickUpHero(GhostUnit hero)
        {
            if (!hero.IsGhostOnField)
                game.ScrollToCard(GetCard(hero));

            // While the cards were scrolling, the round may have started, or the arena may have closed.
            bool canPickUp = IsOpen && (hero.IsGhostOnField || Ghosts.GetGhostCard(hero.UnitId));
            if (!canPickUp)
                return game;

            PlayerInput.MovePointer(
                hero.IsGhostOnField
                    ? ToScreen(hero.Transform.Position + GetGripOffset(hero))
                    : Driver.GetScreenPoint(GetCard(hero))
            );
            PlayerInput.PressPointer();
            game.Pair.Step();
            return game;
        }

        /// <param name="getTarget">Called in every frame, because the camera moves while a hero is held.</param>
        public Driver DragPointerTo(Func<Vector2> getTarget)
        {
            var from = PlayerInput.Pointer;
            // The pointer arrives halfway. Then it stays on the target, which the camera may still move.
            for (int i = 1; i <= 2 * DragFrames && IsOpen; i++)
            {
                PlayerInput.MovePointer(Vector2.Lerp(from, getTarget(), Math.Min(1, (float)i / DragFrames)));
                game.Pair.Step();
            }
            return game;
        }

        public Driver ReleasePointer()
        {
            PlayerInput.ReleasePointer();
            return game.WaitForIdle();
        }

        void ScrollToCard(SceneObject card)
        {
            var strip = card.GetComponentInParent<ScrollView>().Object;
            for (int tries = 0; tries < 20 && !IsCardVisible(); tries++)
            {
                bool isCardOnRight = card.Transform.Position.X > strip.Transform.Position.X;
                game.Scroll(Driver.GetScreenPoint(strip), steps: isCardOnRight ? 2 : -2);
            }

            bool IsCardVisible() => Screen.GetVisibleRect(card).Width >= Screen.GetVisibleRect(strip).Height / 2;
        }
    }
}
