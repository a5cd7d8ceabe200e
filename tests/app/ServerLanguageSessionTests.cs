/*
 * Plays one session, changes its language to German, and checks that texts from the server follow:
 * a letter, an error, a clan, a chat message and the web shop. The translations of five keys are
 * read before and after the change, and the German ones are then expected on each screen. The
 * steps share one game, so each must close its windows before the next one begins.
 */
namespace Korvo.Tests.App;

using System.Text;
using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Remote;

/// <summary>The server's texts for a player who uses another language.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ServerLanguageSessionTests
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(2);

    [Fact]
    public void Server_texts_and_the_web_shop_use_the_language_of_the_game() =>
        PlaySession.Middle.Run(game =>
        {
            game.AllowErrors("error_letter_gone");
            Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}"); // Otherwise, the chat shows its rules first.
            // The letter is sent while the game is still English. That it appears in German later
            // shows that its language is not fixed on sending.
            game.RunTurn(turn => turn.SendLetter("letter_missed"));
            string[] keys =
            [
                "letter_missed.name",
                "error_letter_gone",
                "clan_otters.name",
                "gossip_soup.1",
                "hard.name",
            ];
            string[] english = [.. keys.Select(key => key.Translate())];

            game.GetService<ClientSettingsController>()
                .ChangeSetting(ClientSettingType.Language, Localization.GetIndexByLanguage(DeviceLanguage.German));
            game.Wait(Moment);
            var german = keys.ToDictionary(key => key, key => key.Translate());
            // If a German text equalled the English one, finding it on the screen would prove
            // nothing.
            Assert.Empty(german.Values.Intersect(english));

            game.SendUiMessage("show_mail_screen_node")
                .Wait(Moment)
                .ExpectVisible(german["letter_missed.name"])
                .CheckScreen("German letter");
            // The refusal must be prepared before the tap that requests the reward.
            game.Pair.Server.Game.FailNextRequest(RemoteEventName.mail_reward_take, "error_letter_gone");
            game.Tap("mail.take".Translate()).ExpectVisible(german["error_letter_gone"]).Tap("button.ok".Translate());

            game.GoBack()
                .SendUiMessage("ShowClansScreenView")
                .Wait(Moment)
                .Tap("finding/name")
                .TypeText("otter")
                .PressKey(Key.Enter)
                .ExpectVisible(german["clan_otters.name"])
                .CheckScreen("German clans")
                .GoBack();

            // The neighbour's message carries the key of a phrase instead of a text, and the chat
            // must show it in German.
            game.RunTurn(turn =>
                turn.ForPlayer(turn.GetNeighbours()[0])
                    .SendMessage("general", new() { Phrase = new() { Key = "gossip_soup.1" } })
            );
            game.SendUiMessage("show_chat_screen_node")
                .Wait(Moment)
                .ExpectVisible(german["gossip_soup.1"])
                .CheckScreen("German neighbours")
                .GoBack();

            var server = game.Pair.Server.Game;
            string page = game.GetService<PlatformSite>().GetLink("store");
            // The link of the shop answers with a redirect. The test follows it by hand: it
            // completes the relative location with a host and passes on the session secret from
            // the first answer.
            var redirect = server.HandleRequest(new("GET", new(page), null));
            var shop = server.HandleRequest(
                new("GET", new("http://127.0.0.1" + redirect.Location), null) { SessionSecret = redirect.SessionSecret }
            );
            Assert.Contains(german["hard.name"], Encoding.UTF8.GetString(shop.Body));
        });
}
