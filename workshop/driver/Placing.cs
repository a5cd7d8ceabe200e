namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.GameInput.Raycast;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>What a player does before a round, by the pointer: <c>game.PlaceHeroes().Fight()</c>.</summary>
public static class Placing
{
    const string Screen = "PreBattleScreen";
    const int CarryFrames = 12;

    /// <summary>The arena can also close under the player's hand.</summary>
    public static bool IsOpen => SceneObject.FindAll<GhostsController>() is [_];

    public static GhostsController Ghosts => SceneObject.FindAll<GhostsController>().Single();
    public static IGridManager Field => Service<IGridManager>();
    public static RemoteBattleModel Battle => Service<RemoteBattleModel>();

    /// <summary>One of the battle that is being played.</summary>
    public static T Service<T>() => Ghosts.Object.Scene.Container.Resolve<T>();

    /// <summary>The living heroes who are not placed, the strongest first.</summary>
    public static GhostUnit[] Hand =>
        [
            .. Ghosts
                .Ghosts.Where(ghost => !ghost.IsGhostOnField && ghost.PlayerUnit.UnitHP.Value > 0)
                .OrderByDescending(ghost => ghost.PlayerUnit.GearScore),
        ];

    public static GridPosition CellOf(GhostUnit hero) => Field.GetCellPosition(hero.Transform.Position);

    public static Vector2 PlaceOf(GridPosition cell) => OnScreen(Field.GetCellWorldPosition(cell));

    public static SceneObject CardOf(GhostUnit hero) => Ghosts.GetGhostCard(hero.UnitId).Object;

    static Vector2 OnScreen(Vector3 world) => Camera.Main.WorldToScreen(world).AsVector2();

    /// <summary>From his feet to the ground behind the lowest part of him that nobody else hides.</summary>
    static Vector3 GripOf(GhostUnit hero) =>
        Enumerable
            .Range(0, 8)
            .Select(step => new Vector3(0, 0, 0.3f * step))
            .FirstOrDefault(grip =>
                hero.IsGhostOnField
                && new WorldRaycaster().GetRaycast(OnScreen(hero.Transform.Position + grip))?[0].transform
                    == hero.Transform
            );

    extension(Driver game)
    {
        /// <summary>Until the cards are there and the camera has arrived.</summary>
        public Driver AwaitPlacing()
        {
            game.Pair.Until(
                () =>
                    Sight.Node == Screen
                    && Ghosts.Ghosts is [_, ..] all
                    && all.All(ghost => Ghosts.GetGhostCard(ghost.UnitId)),
                "the heroes' cards"
            );
            return game.Wait(2).Rest();
        }

        /// <summary>
        /// Fills the field with the strongest of the hand: those who fight hand to hand in front, the others behind.
        /// </summary>
        public Driver PlaceHeroes(int most = int.MaxValue)
        {
            game.AwaitPlacing();
            int room = Battle.DeckModel.UnitMaxCount.Value - Battle.DeckModel.Placed.Count();
            foreach (var hero in Hand.Take(Math.Min(room, most)))
            {
                int forwards = hero.PlayerUnit.ClassRole?.UnitClass is "warrior" or "tank" or "assassin" ? -1 : 1;
                game.Place(
                    hero,
                    WorldGrid
                        .AllCells(Field.GridSize)
                        .Where(Ghosts.CheckCellToSpawn)
                        .MinBy(cell => (forwards * cell.X, Math.Abs(2 * cell.Y + 1 - Field.GridSize.Y)))
                );
            }
            return game;
        }

        /// <summary>Drags a hero to a cell, from his card or from where he stands.</summary>
        public Driver Place(GhostUnit hero, GridPosition cell)
        {
            var grip = GripOf(hero);
            return game.Lift(hero).CarryTo(() => OnScreen(Field.GetCellWorldPosition(cell) + grip)).LetGo();
        }

        /// <summary>Starts the round, also short-handed.</summary>
        public Driver Fight()
        {
            game.Tap("Fight!");
            return DialogWindow.IsAnyShowed ? game.Tap("Yes") : game;
        }

        /// <summary>Presses his card, or himself.</summary>
        public Driver Lift(GhostUnit hero)
        {
            if (!hero.IsGhostOnField)
                game.ShowCard(CardOf(hero));
            if (!IsOpen || !hero.IsGhostOnField && !Ghosts.GetGhostCard(hero.UnitId))
                return game; // The round or the whole arena has gone meanwhile.
            Device.MovePointer(
                hero.IsGhostOnField ? OnScreen(hero.Transform.Position + GripOf(hero)) : Driver.PlaceOf(CardOf(hero))
            );
            Device.PressPointer();
            game.Pair.Step();
            return game;
        }

        /// <param name="goal">Asked in every frame, because the camera moves while a hero is held.</param>
        public Driver CarryTo(Func<Vector2> goal)
        {
            var from = Device.Pointer;
            for (int i = 1; i <= 2 * CarryFrames && IsOpen; i++)
            {
                Device.MovePointer(Vector2.Lerp(from, goal(), Math.Min(1, (float)i / CarryFrames)));
                game.Pair.Step();
            }
            return game;
        }

        public Driver LetGo()
        {
            Device.ReleasePointer();
            return game.Rest();
        }

        void ShowCard(SceneObject card)
        {
            var strip = card.GetUp<ScrollView>().Object;
            for (int tries = 0; Sight.Seen(card).Width < Sight.Seen(strip).Height / 2 && tries < 20; tries++)
                game.Scroll(Driver.PlaceOf(strip), card.Transform.Position.X > strip.Transform.Position.X ? 2 : -2);
        }
    }
}
