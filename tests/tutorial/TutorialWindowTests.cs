/*
 * Opens the tutorial's town and its blocker by UI messages, without the quests that normally lead
 * there. The first test plays a script to its end with TutorialPlayer, and the second taps on the
 * blocker directly and counts the clicks it receives.
 */
namespace Korvo.Tests.Tutorial;

using Korvo.UI.Windows;

/// <summary>The two windows that only tutorials open.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TutorialWindowTests
{
    const string City = "TutorialCityScreenNode";
    const string Show = "ShowTutorialCityButton";

    [Fact]
    public void The_first_battle_starts_from_a_single_button_in_an_empty_town() =>
        PlaySession.New.Run(game =>
        {
            game.SendUiMessage(Show).SendUiMessage("show_tutorial_city_node");
            Assert.Equal(City, Screen.CurrentNode);
            Assert.Empty(Screen.ClickTargets); // The message came before the window existed.

            // The script stops at PressButtonTrigger until the button is pressed. Only then does
            // it hide the selection and open the activities.
            TutorialScripts.Run(
                $"""
                ActivateTutorialObject
                SendUIMessage {Show}
                SetSelectionObject Button TutorialCityScreenView/battle_button LocalKey=pre_battle.hint ShowBlocker=yes ShowBlockButton=yes
                PressButtonTrigger TutorialCityScreenView/battle_button yes
                HideSelectionObject
                SendUIMessage show_activities_screen_node
                """
            );
            game.Wait(1).CheckScreen("Tutorial first battle");
            // The message arrives again while the button is already shown. The tutorial must still
            // be playable to its end.
            game.SendUiMessage(Show);
            new TutorialPlayer(game).FollowUntil(() => Screen.CurrentNode != City);
            Assert.Equal("ActivitiesScreenNode", Screen.CurrentNode); // The tutorial changes where the button leads.
        });

    [Fact]
    public void The_blocker_catches_every_tap_but_lets_Back_through() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            TutorialUIBlocker shown = null;
            int taps = 0;
            void Follow(TutorialUIBlocker blocker) => (shown = blocker).Button.Clicked += () => taps++;
            // The event is static and would keep the handler beyond this session, so it is removed
            // below. It must be attached before the message that shows the blocker.
            TutorialUIBlocker.UIBlockerShowed += Follow;
            game.SendUiMessage("show_tutorial_blocker_node").Tap("Craft").Tap("Storage");
            TutorialUIBlocker.UIBlockerShowed -= Follow;
            Assert.Equal(2, taps);
            // False means that the blocker has not used up the Back button.
            Assert.False(shown.HandleBackButton());
            shown.Hide();
            // The same tap now reaches the game: the craft screen opens and the count stays at 2.
            game.Tap("Craft");
            Assert.Equal(2, taps);
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
        });
}
