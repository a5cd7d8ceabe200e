namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.MiniGame;
using Korvo.UI;

/// <summary>Forges items with the pointer, for example game.OpenForge("make_sword_1").DoForgeWork().</summary>
public static class ForgeActions
{
    public const string ForgeNode = "MiniGameScreenNode";
    public const string RewardNode = "MiniGameRewardPopupNode";
    const int DragFrames = 10;
    const int MaxForgeSteps = 2000;

    public static MiniGameMain Forge => MiniGameMain.Instance;
    public static bool IsOpen => Forge is { IsActiveAndEnabled: true };

    public static Place FindPlace(PlaceType type) =>
        SceneObject.FindActiveComponents<Place>().Single(place => place.Type == type);

    /// <summary>The open forge. Throws if it has closed, for example because the game has restarted.</summary>
    static MiniGameMain RequiredForge =>
        IsOpen ? Forge : throw new PlayException("The forge has closed.", Screen.Describe());

    static DraggedItem MainItem => RequiredForge.Scenario.MainItem;

    static Vector2 ToScreen(Vector3 world) => RequiredForge.Camera.WorldToScreen(world).AsVector2();

    static Vector2 ToScreen(Place place) =>
        ToScreen(place.Transform.ToWorld(place.Object.GetComponent<BoxCollider>()?.Center ?? default));

    extension(Driver game)
    {
        /// <summary>
        /// Starts to forge a recipe like its button, but does not ask before valuable items are used up.
        /// </summary>
        public Driver OpenForge(string recipe)
        {
            game.GetService<CacheDataController>()
                .AddCacheData(
                    UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME,
                    game.GetService<CraftStorage>().GetRecipeData(recipe)
                );
            return game.SendUiMessage(UIEvents.UIEventsName.MINI_GAME_TRY_START_WITHOUT_CHECK_ARTIFACTS).WaitForForge();
        }

        public Driver WaitForForge() =>
            game.WaitUntil(() => Forge is { IsActiveAndEnabled: true, State: not ScenarioState.Start }, "the smithy")
                .WaitForIdle();

        /// <summary>Drags an item quickly to its destination, and waits until it has landed there.</summary>
        public Driver DragItem(DraggedItem item, PlaceType destination)
        {
            var from = ToScreen(item.Transform.Position);
            PlayerInput.MovePointer(from);
            PlayerInput.PressPointer();
            for (int i = 0; i <= DragFrames; i++)
            {
                PlayerInput.MovePointer(Vector2.Lerp(from, ToScreen(FindPlace(destination)), (float)i / DragFrames));
                game.Pair.Step();
            }
            PlayerInput.ReleasePointer();
            game.Pair.Step(2); // Lets the game process the release.
            return game.WaitUntil(() => RequiredForge.Scenario.IsAllItemsLanded, "the landing");
        }

        public Driver TapAnvil(double seconds = 0.25)
        {
            // The effect appears on top of the anvil. A bit lower is the anvil itself.
            var anvil = RequiredForge.ForgeFxController.MergeRoot.Position - new Vector3(0, 0.3f, 0);
            game.TapWithoutWaiting(ToScreen(anvil));
            return game.Wait(seconds);
        }

        /// <summary>Does all the work until the reward appears.</summary>
        /// <param name="isCareful">
        /// If true, strikes only the marks, and only at the right heat. Otherwise hammers on cold metal too.
        /// </param>
        /// <param name="until">Stops when this stage begins.</param>
        public Driver DoForgeWork(bool isCareful = true, ScenarioState until = ScenarioState.Complete)
        {
            for (int step = 0; RequiredForge.State != until && RequiredForge.State != ScenarioState.Complete; step++)
            {
                if (step > MaxForgeSteps)
                    throw new PlayException(
                        $"The forge work does not end: {RequiredForge.State}, progress {MainItem.ForgingProgress}, heat {MainItem.Heat}."
                    );
                game.DoForgeStep(isCareful);
            }
            return until == ScenarioState.Complete
                ? game.WaitUntil(() => Screen.CurrentNode == RewardNode, "the reward").WaitForIdle()
                : game;
        }

        /// <summary>Gives up the work. If the item is already finished, it is collected instead.</summary>
        public Driver LeaveForge()
        {
            if (RequiredForge.State == ScenarioState.Complete)
                return game.WaitUntil(() => Screen.CurrentNode == RewardNode, "the reward").WaitForIdle();

            game.GoBack();
            if (!DialogWindow.IsAnyShowed)
                return game;

            // A beginner is only asked whether to leave. Later, the player can also have the item crafted in a slot.
            string yes = "button.yes".Translate();
            string giveUp = "button.give_up".Translate();
            return game.Tap(Screen.Texts.Contains(yes) ? yes : giveUp);
        }

        Driver DoForgeStep(bool isCareful)
        {
            var items = RequiredForge.Scenario.Items;
            switch (RequiredForge.State)
            {
                case ScenarioState.Disassembling:
                    var old = items.First(item => item.Type == DraggedItemType.SwordIngredient);
                    return old.CurrentPlace == PlaceType.Anvil ? game.TapAnvil() : game.DragItem(old, PlaceType.Anvil);
                case ScenarioState.Preparing:
                    var cold = items.FirstOrDefault(item =>
                        item.CurrentPlace is PlaceType.Shelf or PlaceType.Anvil
                        && item.Type != DraggedItemType.SpecialRes
                    );
                    return game.DragItem(cold ?? MainItem, PlaceType.Furnace);
                case ScenarioState.Heating when items.Any(item => item.CurrentPlace != PlaceType.None):
                    game.WaitUntil(
                        () =>
                            RequiredForge.Scenario.GetMeltedPartsMinHeat() >= 1
                            || RequiredForge.State != ScenarioState.Heating,
                        "the heat"
                    );
                    var hot =
                        items.FirstOrDefault(item => item.CurrentPlace == PlaceType.Furnace)
                        ?? items.FirstOrDefault(item => item.CurrentPlace == PlaceType.Shelf);
                    return hot ? game.DragItem(hot, PlaceType.Anvil) : game.Wait(ClientServerPair.FrameTime);
                case ScenarioState.Heating:
                    return game.WaitUntil(
                            () => MainItem.Heat >= (isCareful ? MainItem.PerfectTempMarkValue - 0.002f : 0.72f),
                            "the heat"
                        )
                        .DragItem(MainItem, PlaceType.Anvil);
                case ScenarioState.Merge:
                    return game.TapAnvil();
                case ScenarioState.Forging:
                    return isCareful ? game.StrikeMark() : game.TapAnvil();
                case ScenarioState.Cooling:
                    return MainItem.CurrentPlace != PlaceType.Bucket
                        ? game.DragItem(MainItem, PlaceType.Bucket)
                        : game.WaitUntil(() => MainItem.IsAssemblyReady, "the cold")
                            .DragItem(MainItem, PlaceType.Anvil);
                case ScenarioState.Assembly:
                    return game.TapAnvil();
                default:
                    return game.Wait(ClientServerPair.FrameTime);
            }
        }

        Driver StrikeMark()
        {
            const int framesBetweenMarks = 90;
            float maxMissingDegrees = 0.6f * MainItem.HeatRarityChangeDegreeValue;
            float missingDegrees = MainItem.PerfectHeatDegreeValue - MainItem.Heat * MainItem.MaxHeatDegreeValue;
            if (missingDegrees > maxMissingDegrees)
                return game.DragItem(MainItem, PlaceType.Furnace);

            for (int frame = 0; frame < framesBetweenMarks && !SceneObject.Find("strikeMark"); frame++)
                game.Pair.Step();
            // If the last mark has faded, any strike makes the next one appear.
            var mark = SceneObject.Find("strikeMark");
            return mark ? game.TapWithoutWaiting(Driver.GetScreenPoint(mark)).Wait(0.15) : game.TapAnvil();
        }
    }
}
