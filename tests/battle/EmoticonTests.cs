/*
 * Plays duels in a running client and checks the emoticons from the menu to the faces on the
 * screen. The player's own are sent by tapping, while the opponent's are put straight into
 * EmoticonsStorage, from where the EmoticonShower of each side shows them. Faces appear one after
 * another, so the tests step through frames before they look. The last test lets a bot on the
 * local server answer instead.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Battle.UI;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Workshop;

/// <summary>Two players show each other emoticons.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class EmoticonTests
{
    /// <summary>The picture on the button that opens the menu.</summary>
    const string MenuButton = "emo-laugh";

    /// <summary>
    /// Single throws if there is no active shower with this name or more than one, so a missing
    /// side fails at once.
    /// </summary>
    static EmoticonShower GetEmoticonShower(string side) =>
        SceneObject.FindActiveComponents<EmoticonShower>().Single(one => one.Name == side);

    /// <summary>
    /// Gives the name and opacity of each active face, or an empty string if none is shown.
    /// </summary>
    static string GetShownEmoticon(string side) =>
        string.Join(
            ' ',
            GetEmoticonShower(side)
                .Object.GetComponentsInChildren<AnimatedGraphic>(includeInactive: false)
                .Select(face => $"{face.Name} {face.Alpha:0.0}")
        );

    /// <summary>Shows emoticons of the opponent, as if his client had sent them.</summary>
    static void ShowOpponentEmoticons(Driver game, params string[] faces) =>
        game.GetService<EmoticonsStorage>()
            .AddToShow(
                [.. faces.Select(face => new Remote.BattleUpdateModel.Emoticon { Id = face, OwnerId = -1 })],
                isReplay: false
            );

    [Fact]
    public void Emoticons_are_sent_shown_one_by_one_and_can_be_muted() =>
        PlaySession.Late.Run(game =>
        {
            game.ReceiveDuel().EnterArena();
            // The 40 frames let the face fade in completely, so its opacity reads 1.0. The face
            // shown is the animated one, with "-moves" after the name of the button.
            game.Tap(MenuButton).SaveScreenshot("emoticons menu.png").Tap("emo-thumb").Pair.Step(40);
            Assert.Equal("emo-thumb-moves 1.0", GetShownEmoticon("own"));
            Assert.Equal("", GetShownEmoticon("others"));

            // The owner's id is -1, which is not the player's, so these appear on the side
            // "others". Both are handed over at once, but the second has to wait for the first.
            ShowOpponentEmoticons(game, "emo-cry", "emo-angry");
            game.Pair.Step(40);
            Assert.Equal("emo-cry-moves 1.0", GetShownEmoticon("others"));
            game.SaveScreenshot("emoticons shown.png");
            game.WaitUntil(() => GetShownEmoticon("others").StartsWith("emo-angry"), "the next emoticon");
            Assert.Equal("", GetShownEmoticon("own")); // the server's echo is not shown again

            ShowOpponentEmoticons(game, "emo-heart");
            game.Tap(MenuButton).Tap("Mute opponent").CheckScreen("Unmute opponent");

            // Going back closes only the menu, not the battle.
            game.GoBack().WaitForIdle();
            Assert.DoesNotContain("Unmute opponent", Screen.Texts);
            Assert.Equal("PreBattleScreen", Screen.CurrentNode);

            // Muting also removes the emoticon that is still waiting.
            ShowOpponentEmoticons(game, "emo-hello");
            // Long enough for a face to appear if it were let through: above, 40 frames sufficed.
            game.Pair.Step(250);
            Assert.Equal("", GetShownEmoticon("others"));
        });

    [Fact]
    public void The_menu_has_room_for_an_additional_emoticon() =>
        PlaySession.Late.Run(game =>
        {
            // The small window leaves little room, so a menu that grows too tall would be noticed
            // here.
            game.Resize(480, 720).ReceiveDuel().EnterArena();
            var faces = game.GetService<EmoticonsStorage>();
            var known = PlacementActions.GetService<Remote.BattleInviteCallbackModel>().AvailableEmoticons;
            // The first emoticon is added a second time, which makes the menu one entry longer
            // without needing a new picture.
            faces.SetAvailableEmoticons([.. known, known[0]]);
            game.Tap("menu-settings").GoBack().Tap(MenuButton).CheckScreen("emoticons more than a menu");

            // The last row is above the button.
            Assert.True(Driver.GetScreenPoint("emo-heart").Y > Driver.GetScreenPoint("Mute opponent").Y + 30);
        });

    [Fact]
    public void Bots_answer_emoticons() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Starts a duel against a bot, who has the same heroes as the player.
            int player = game.GetService<Player>().ID;
            // The battle is started on the server, so that the opponent is a real bot. His party
            // is a copy of the player's with only the owner exchanged, and the seed is fixed.
            game.Pair.Server.Game.RunTurn(
                player,
                turn =>
                {
                    var rival = turn.GetOrCreateBot("gambler");
                    turn.StartBattle(
                        turn.Content.CreateBattlePlan(
                            BattleType.DUEL,
                            turn.CreateParty(),
                            turn.CreateParty() with
                            {
                                Player = rival.Player,
                            },
                            "duel",
                            seed: 1
                        )
                    );
                }
            );
            game.EnterArena();

            // Subscribed before the tap, so the player's own emoticon is recorded as well. An
            // owner other than the player is noted as "bot".
            var senders = new List<string>();
            game.GetService<GameMessenger>()
                .Subscribe<ShowEmoticonsSignal>(signal =>
                    senders.AddRange(signal.Emoticons.Select(face => face.OwnerId == player ? "player" : "bot"))
                );
            game.Tap(MenuButton).Tap("emo-wow").Pair.Step(250);
            // The order matters too: the bot answers once, after the player.
            Assert.Equal(["player", "bot"], senders);
        });
}
