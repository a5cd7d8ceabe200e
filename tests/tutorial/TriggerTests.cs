/*
 * Checks tutorial triggers by running short scripts and counting the log lines that report the end
 * of a trigger. HasFired does this around one action: it starts the script, lets it begin to
 * listen, performs the action and compares the counts. Raise and SendMessage therefore return
 * actions to be run later instead of raising anything themselves. The log grows throughout a
 * session, so only the difference between two counts has a meaning. The remaining tests cover
 * conditions that already hold, turns on the main screen, requests to the server and a hint that
 * is closed by the player.
 */
namespace Korvo.Tests.Tutorial;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Remote;
using Korvo.UI;

/// <summary>The triggers of tutorials. Each of them continues at its own event, and ignores similar ones.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TriggerTests
{
    /// <summary>Whether a script with this trigger continues after the action.</summary>
    static bool HasFired(Driver game, string trigger, Action happen)
    {
        // The script needs a few frames to start listening; an action performed at once could be
        // missed.
        var script = TutorialScripts.Run(trigger);
        game.Pair.Step(3);
        // Counted after the start, so a trigger that ends by itself in the first three frames is
        // not credited to the action.
        int before = CountEnds(game);
        happen();
        game.Pair.Step(4);
        // Removed in each case, or a trigger that has not fired would still listen and could end
        // during the next check.
        script.Destroy();
        return CountEnds(game) > before;
    }

    /// <summary>
    /// Counts over the whole log of the session, including scripts from earlier checks. A line
    /// counts only if it has both parts.
    /// </summary>
    static int CountEnds(Driver game) =>
        game.Pair.Log.Count(line => line.Contains(" Trigger ") && line.Contains(" end"));

    /// <summary>
    /// The signal is created when the case is written down, but raised only when HasFired runs the
    /// action.
    /// </summary>
    static Action Raise<T>(Driver game, T signal)
        where T : IGameSignal => () => game.GetService<GameMessenger>().RaiseEvent(signal);

    /// <summary>
    /// The same delay for interface messages, which travel through UIMessenger and not through
    /// GameMessenger.
    /// </summary>
    static Action SendMessage(Driver game, string message) => () => game.GetService<UIMessenger>().Raise(message);

    [Fact]
    public void Each_trigger_fires_only_for_its_own_event() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var inventory = game.GetService<ArtifactsStorage>().AllItems.Values.OfType<ItemArtifact>().ToList();
            // First throws if the player owns no such item, so the session must supply a weapon
            // and a piece of armour.
            var weapon = inventory.First(item => item.IsWeapon);
            var armour = inventory.First(item => item.IsArmor);
            // The signals carry the full ItemId, while some triggers name the BaseId, so those
            // cases also check that the trigger matches one to the other.
            CraftReceivedCompleteSignal Crafted(string id) => new(id);
            // Each case below pairs a trigger with an event that it must ignore and one that it
            // must accept. AnyWeaponHeroEquipTrigger appears twice: once the hero is wrong, once
            // the item. Where the other action is empty, the case checks only that the trigger
            // does not end without any event.
            HeroEquipSignal Equipped(string hero, ItemArtifact item) => new(hero, item.Uid, item.ItemId);

            (string Trigger, Action Other, Action Own)[] cases =
            [
                (
                    $"CraftCompleteTrigger {weapon.BaseId}",
                    Raise(game, Crafted(armour.ItemId)),
                    Raise(game, Crafted(weapon.ItemId))
                ),
                ("CraftCompleteTrigger plank", Raise(game, Crafted("ingot")), Raise(game, Crafted("plank"))),
                (
                    $"CraftCompleteByArtifactTypeTrigger {weapon.ArtifactType}",
                    Raise(game, Crafted(armour.ItemId)),
                    Raise(game, Crafted(weapon.ItemId))
                ),
                (
                    $"CraftCompleteByItemTypeTrigger {weapon.ItemType}",
                    Raise(game, Crafted("unknown")),
                    Raise(game, Crafted(weapon.ItemId))
                ),
                (
                    "CraftStartedTrigger [make_axe_1 make_sword_1]",
                    Raise(game, new CraftStartedSignal("make_plank")),
                    Raise(game, new CraftStartedSignal("make_sword_1"))
                ),
                (
                    "CraftStartedTriggerByType Wpn_Sword",
                    Raise(game, new CraftStartedSignal("make_axe_1")),
                    Raise(game, new CraftStartedSignal("make_sword_1"))
                ),
                (
                    "AnyWeaponHeroEquipTrigger hero_1",
                    Raise(game, Equipped("hero_3", weapon)),
                    Raise(game, Equipped("hero_1", weapon))
                ),
                (
                    "AnyWeaponHeroEquipTrigger hero_1",
                    Raise(game, Equipped("hero_1", armour)),
                    Raise(game, Equipped("hero_1", weapon))
                ),
                (
                    $"WeaponEquippedTrigger {weapon.BaseId}",
                    Raise(game, Equipped("hero_1", armour)),
                    Raise(game, Equipped("hero_9", weapon))
                ),
                (
                    "TechLearnTrigger [tech_merge]",
                    Raise(game, new TechnologyLearnSignal("tech_heavy_armor")),
                    Raise(game, new TechnologyLearnSignal("tech_merge"))
                ),
                ("TechLearnTrigger", () => { }, Raise(game, new TechnologyLearnSignal("tech_merge"))),
                (
                    "HouseUpgradeStartedTrigger house_school_1",
                    Raise(game, new HouseUpdateCompleteSignal("house_school_1")),
                    Raise(game, new HouseUpgradeStartedSignal("house_school_1"))
                ),
                (
                    "HouseUpgradeCompleteTrigger house_school_1",
                    Raise(game, new HouseUpgradeStartedSignal("house_school_1")),
                    Raise(game, new HouseUpdateCompleteSignal("house_school_1"))
                ),
                (
                    "PlayDialogPhraseTrigger hello",
                    Raise(game, new PlayDialogPhraseSignal("goodbye")),
                    Raise(game, new PlayDialogPhraseSignal("hello"))
                ),
                (
                    "UIEventTrigger MergeModeChanged",
                    SendMessage(game, "UpdateChatUI"),
                    SendMessage(game, "MergeModeChanged")
                ),
                ("MergeOpenedTrigger", SendMessage(game, "UpdateChatUI"), SendMessage(game, "MergeModeChanged")),
                ("ScreenOpenTrigger CityScreenView", () => { }, () => game.Tap("Storage").GoBack()),
                ("ScreenOpenTrigger FullInventoryScreenView yes", () => { }, () => game.Tap("Storage").GoBack()),
                (
                    "PressButtonTrigger CityScreenView/craft_button",
                    () => game.Tap("Storage").GoBack(),
                    () => game.Tap("Craft").GoBack()
                ),
            ];
            // A case is wrong if it reacts to the other event or does not react to its own. Each
            // check starts a new script, and the second is skipped if the first has already
            // failed. The query is lazy, so the scripts run only when the assertion below reads
            // it.
            var wrong = cases
                .Where(c => HasFired(game, c.Trigger, c.Other) || !HasFired(game, c.Trigger, c.Own))
                .Select(c => c.Trigger);
            // Comparing with an empty list makes a failure show the text of the triggers that
            // misbehaved.
            Assert.Equal([], wrong);
        });

    [Fact]
    public void Triggers_fire_at_once_if_their_condition_already_holds() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            string[] triggers =
            [
                "ScreenOpenTrigger BaseBuildingScreenView yes",
                "WaitForCitySceneReady",
                "WaitForPrefabsSpawned BaseBuildingScreenView/townhall_worker_widget",
            ];
            // The screen has to be open before the scripts start, since the triggers are to find
            // their condition already met.
            game.Tap("Town hall");
            Assert.All(
                triggers,
                trigger =>
                {
                    // HasFired would not do here: it counts after the script's first frames, when
                    // these triggers have already ended. This count is taken before the start, and
                    // exactly one more end is expected.
                    int before = CountEnds(game);
                    TutorialScripts.Run(trigger);
                    game.Pair.Step(4);
                    Assert.Equal(before + 1, CountEnds(game));
                }
            );
        });

    /// <summary>
    /// The argument is the number of extra frames before a second waiter joins: with 0 the script
    /// has run for one frame, with 5 for six.
    /// </summary>
    [Theory]
    [InlineData(0)] // The script still waits for its turn.
    [InlineData(5)] // The script has got its turn, and never returns it.
    public void The_main_screen_is_released_when_the_script_ends(int frames) =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Something else that needs the main screen.
            bool hasTurn = false;
            var script = TutorialScripts.Run("MainScreenOpenTrigger");
            game.Pair.Step(1 + frames);
            game.GetService<MainScreenWaiter>()
                .AddWaitElement(
                    1,
                    turn =>
                    {
                        hasTurn = true;
                        // Hands the turn back at once, so this waiter does not keep the main
                        // screen occupied.
                        turn.Free();
                    },
                    true
                );
            game.Pair.Step(5);
            // Only the longer case can claim that the script holds the screen by now. With 0
            // frames the order of the two is left open.
            if (frames > 0)
                Assert.False(hasTurn);

            // Destroying the script must give up its turn or its place in the queue, or the second
            // waiter would never be served.
            script.Destroy();
            game.Pair.Step(5);
            Assert.True(hasTurn);
        });

    [Fact]
    public void A_citizen_requests_a_crafted_item_once_and_a_forged_one_twice() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var asked = new List<RemoteEventName>();
            string weapon = game.GetService<ArtifactsStorage>()
                .AllItems.Values.OfType<ItemArtifact>()
                .First(item => item.IsWeapon)
                .ItemId;
            // The server refuses every such request here. The trigger still has to end, so a
            // refusal must not leave the tutorial stuck.
            game.Pair.Server.FakeReplies[RemoteEventName.add_citizen_request_hard_tutor] = new()
            {
                Error = "error_no_such_item",
            };
            game.GetService<GameMessenger>()
                .Subscribe<RequestToServerSignal>(signal =>
                {
                    // A request is signalled in more than one state; counting only its start gives
                    // one entry for each request.
                    if (signal.RequestState == RequestToServerSignal.RequestStates.Started)
                        asked.Add(signal.RequestName);
                });
            const string trigger = "SendRequestAfterMiniGameCompleteTrigger 40 house_forge citizen_guard yes";
            // An item that the player does not own neither ends the trigger nor sends a request.
            Assert.False(HasFired(game, trigger, Raise(game, new CraftReceivedCompleteSignal("unknown"))));
            Assert.Empty(asked);
            Assert.True(HasFired(game, trigger, Raise(game, new CraftReceivedCompleteSignal(weapon))));
            Assert.Single(asked);
            // The forged item adds two requests to the one from the craft, so the list grows from
            // 1 to 3.
            Assert.True(HasFired(game, trigger, Raise(game, new MiniGameResultReceivedEvent(weapon))));
            Assert.Equal(1 + 2, asked.Count);

            // With "no", the trigger does this after every craft, and the script never continues.
            Assert.False(
                HasFired(game, trigger.Replace("yes", "no"), Raise(game, new CraftReceivedCompleteSignal(weapon)))
            );
        });

    [Fact]
    public void A_hint_can_be_closed_while_everything_else_is_blocked() =>
        PlaySession.Middle.Run(game =>
        {
            // Taken before the script starts, because the trigger that moves the dialog may end
            // before the player taps anything.
            int before = CountEnds(game);
            // Four commands run in order: the overlay is activated, the hint is shown, and two
            // triggers follow, the last of which waits for the end of the dialog.
            TutorialScripts.Run(
                """
                ActivateTutorialObject
                PlayDialogHint Phrases=[citizen_mayor:craft_slot.invitation]
                SetDialogScreenToMasterCanvasTrigger
                DialogEndTrigger
                """
            );
            game.Wait(3).CheckScreen("Tutorial hint");
            // This tap must get through although the overlay is active, or the last trigger would
            // never end.
            game.Tap("onward").Wait(1);
            Assert.Equal(before + 2, CountEnds(game)); // Both triggers.
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            // The popup must now hang directly below an object with a SceneCanvas, which is where
            // the script's third command has to put it.
            Assert.True(View.Find("DialogHintPopupView").Transform.Parent.Object.GetComponent<SceneCanvas>());
        });
}
