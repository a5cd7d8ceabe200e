/*
 * Plays the forge minigame through a driver, mostly by pointer moves and taps on points projected
 * from the 3D scene. OpenForge starts a recipe and waits until the scene is past its Start state;
 * Smith then repeats DoNextStep, which looks at the current state and makes one move, a carry, a
 * tap or a wait. No progress is stored here: state, items and heat are read anew from the running
 * minigame at each step, so Smith can also take over work that is already begun.
 */
namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.MiniGame;
using Korvo.UI;

/// <summary>Work at the forge, by the pointer alone: <c>game.OpenForge("make_sword_1").Smith()</c>.</summary>
public static class Smithing
{
    public const string Screen = "MiniGameScreenNode";
    public const string Reward = "MiniGameRewardPopupNode";
    const int CarryFrames = 10;

    public static MiniGameMain Forge => MiniGameMain.Instance;
    /// <summary>
    /// The pattern is also false for null, so this can be asked before any forge exists.
    /// </summary>
    public static bool IsOpen => Forge is { IsActiveAndEnabled: true };

    /// <summary>
    /// Single throws unless exactly one place of this type is found.
    /// </summary>
    public static Place Place(PlaceType type) => SceneObject.FindAll<Place>().Single(place => place.Type == type);

    /// <summary>For whoever works at it: it can go under his hands, because the game begins anew.</summary>
    static MiniGameMain Smithy => IsOpen ? Forge : throw new PlayException("The forge has closed.", Sight.Describe());

    static DraggedItem Main => Smithy.Scenario.MainItem;

    static Vector2 OnScreen(Vector3 world) => Smithy.Camera.WorldToScreen(world).AsVector2();

    /// <summary>
    /// The collider's center is local, so it goes through the transform; without a collider, the
    /// place's own origin is used.
    /// </summary>
    static Vector2 OnScreen(Place place) =>
        OnScreen(place.Transform.ToWorld(place.Object.Get<BoxCollider>()?.Center ?? default));

    extension(Driver game)
    {
        /// <summary>
        /// Begins to make a recipe by hand as its button does, whatever valuable pieces that would use up.
        /// </summary>
        public Driver OpenForge(string recipe)
        {
            // The recipe must be in the cache before the event is sent, because the event itself
            // names none.
            game.Get<CacheDataController>()
                .AddCacheData(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME, game.Get<CraftStorage>().GetRecipeData(recipe));
            return game.Send(UIEvents.UIEventsName.MINI_GAME_TRY_START_WITHOUT_CHECK_ARTIFACTS).AwaitForge();
        }

        public Driver AwaitForge() =>
            game.Await(() => Forge is { IsActiveAndEnabled: true, State: not ScenarioState.Start }, "the smithy")
                .Rest();

        /// <summary>Drags a piece to a place with a quick hand, and waits until it lies there.</summary>
        public Driver Carry(DraggedItem piece, PlaceType to)
        {
            var from = OnScreen(piece.Transform.Position);
            Device.MovePointer(from);
            Device.PressPointer();
            // Eleven moves, one frame each: i = 0 is the start, 5 is halfway, 10 is exactly the
            // target. The cast matters, since whole-number division would give 0 until the last
            // move.
            for (int i = 0; i <= CarryFrames; i++)
            {
                // The target is projected again in each frame, so the drag still ends on the place
                // if the camera moves.
                Device.MovePointer(Vector2.Lerp(from, OnScreen(Place(to)), (float)i / CarryFrames));
                game.Pair.Step();
            }
            Device.ReleasePointer();
            game.Pair.Step(2);
            return game.Await(() => Smithy.Scenario.IsAllItemsLanded, "the landing");
        }

        public Driver TapAnvil(double pause = 0.25)
        {
            game.Touch(OnScreen(Smithy.ForgeFxController.MergeRoot.Position - new Vector3(0, 0.3f, 0)));
            return game.Wait(pause);
        }

        /// <summary>Does all the work, up to the reward.</summary>
        /// <param name="isCareful">
        /// Strikes only the marks, and only while the heat is right; otherwise he hammers on cold metal.
        /// </param>
        /// <param name="until">Stops when this stage begins.</param>
        public Driver Smith(bool isCareful = true, ScenarioState until = ScenarioState.Complete)
        {
            // The state is read again before each step. If the work never passes through the
            // wanted stage, the loop still ends at Complete, and the reward is then not awaited.
            for (int step = 0; Smithy.State != until && Smithy.State != ScenarioState.Complete; step++)
            {
                if (step > 2000)
                    throw new PlayException(
                        $"The work at the forge never ends: {Smithy.State}, {Main.ForgingProgress} forged, {Main.Heat} hot."
                    );
                game.DoNextStep(isCareful);
            }
            return until == ScenarioState.Complete ? game.Await(() => Sight.Node == Reward, "the reward").Rest() : game;
        }

        /// <summary>Gives the work up. What is finished can only be taken.</summary>
        public Driver LeaveForge()
        {
            if (Smithy.State == ScenarioState.Complete)
                return game.Await(() => Sight.Node == Reward, "the reward").Rest();
            game.Back();
            if (!DialogWindow.IsAnyShowed)
                return game;
            string yes = "button.yes".Translate();
            // The confirming button can bear either of two texts; the second is tapped only when
            // the first is not on the screen.
            return game.Tap(Sight.Texts.Contains(yes) ? yes : "button.give_up".Translate());
        }

        Driver DoNextStep(bool isCareful)
        {
            var items = Smithy.Scenario.Items;
            switch (Smithy.State)
            {
                case ScenarioState.Disassembling:
                    var old = items.First(item => item.Type == DraggedItemType.SwordIngredient);
                    return old.CurrentPlace == PlaceType.Anvil ? game.TapAnvil() : game.Carry(old, PlaceType.Anvil);
                case ScenarioState.Preparing:
                    // One piece is carried per step; when no such piece is left on the shelf or
                    // anvil, the main item goes into the furnace.
                    var cold = items.FirstOrDefault(item =>
                        item.CurrentPlace is PlaceType.Shelf or PlaceType.Anvil
                        && item.Type != DraggedItemType.SpecialRes
                    );
                    return game.Carry(cold ?? Main, PlaceType.Furnace);
                // While any item still has a place, the loose parts are being melted; otherwise
                // the next case heats the main item.
                case ScenarioState.Heating when items.Any(item => item.CurrentPlace != PlaceType.None):
                    // The state may change during the wait, so that also ends it; otherwise it
                    // could wait for a heat that no longer comes.
                    game.Await(
                        () => Smithy.Scenario.GetMeltedPartsMinHeat() >= 1 || Smithy.State != ScenarioState.Heating,
                        "the heat"
                    );
                    // The furnace is emptied before the shelf. If neither holds a piece, a frame
                    // passes and the next step looks again.
                    var hot =
                        items.FirstOrDefault(item => item.CurrentPlace == PlaceType.Furnace)
                        ?? items.FirstOrDefault(item => item.CurrentPlace == PlaceType.Shelf);
                    return hot ? game.Carry(hot, PlaceType.Anvil) : game.Wait(Pair.Frame);
                case ScenarioState.Heating:
                    return game.Await(
                            () => Main.Heat >= (isCareful ? Main.PerfectTempMarkValue - 0.002f : 0.72f),
                            "the heat"
                        )
                        .Carry(Main, PlaceType.Anvil);
                case ScenarioState.Merge:
                    return game.TapAnvil();
                case ScenarioState.Forging:
                    return isCareful ? game.StrikeWell() : game.TapAnvil();
                case ScenarioState.Cooling:
                    // Takes two steps: the first dips the item, the next waits in the bucket until
                    // it is ready and brings it back to the anvil.
                    return Main.CurrentPlace != PlaceType.Bucket
                        ? game.Carry(Main, PlaceType.Bucket)
                        : game.Await(() => Main.IsAssemblyReady, "the cold").Carry(Main, PlaceType.Anvil);
                case ScenarioState.Assembly:
                    return game.TapAnvil();
                default:
                    return game.Wait(Pair.Frame);
            }
        }

        Driver StrikeWell()
        {
            const int framesBetweenMarks = 90;
            float mostDegreesOff = 0.6f * Main.HeatRarityChangeDegreeValue;
            // Heat is a fraction of the maximum degrees. With a perfect heat of 900, a maximum of
            // 1000 and a change value of 50, the limit is 30: heat 0.88 is 20 short and is struck,
            // 0.86 is 40 short and goes back to the furnace. Metal above the perfect heat is not
            // sent back.
            if (Main.PerfectHeatDegreeValue - Main.Heat * Main.MaxHeatDegreeValue > mostDegreesOff)
                return game.Carry(Main, PlaceType.Furnace);
            // Ends as soon as a mark exists. The search after the loop also catches one that
            // appears in the last frame.
            for (int frame = 0; frame < framesBetweenMarks && !SceneObject.Find("strikeMark"); frame++)
                game.Pair.Step();
            // Where the last one has faded, any strike brings the next.
            var mark = SceneObject.Find("strikeMark");
            return mark ? game.Touch(Driver.PlaceOf(mark)).Wait(0.15) : game.TapAnvil();
        }
    }
}
