/*
 * Checks that letters, shop offers, names, chat, clans and web pages reach each player in the
 * right language. All tests share a content set with a fake German, whose texts can be recognised
 * by FakeGerman.IsFakeGerman, so a text that was left in English is noticed. The constructor
 * switches Ada to German after the fixture has signed her in, and the pushes that follow are what
 * several tests read first. Names chosen by players and messages written by them must stay as they
 * are.
 */
namespace Korvo.Tests.Server;

using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using Korvo.Game.DTO;
using Korvo.Game.Mail;
using Korvo.Game.Shop;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// The server's own texts must be in the language of the player who reads them. Ada uses <see cref="FakeGerman"/>, and
/// Bob uses English.
/// </summary>
public sealed partial class ServerLanguageTests : ServerFixture
{
    const string German = "de_DE";
    const string English = "en_EN";

    public ServerLanguageTests()
        : base(FakeGerman.Game) => ChangeLanguage(German);

    void ChangeLanguage(string language) =>
        Assert.Equal(
            "ok",
            Ada.SendRequest(
                chat_change_localization,
                new ChatChangeLocalizationRequestModel { LanguageCode = language }
            ).Error
        );

    /// <summary>
    /// Takes the latest event of that name, because each change of language can push the same list
    /// again, and an older one would show the previous language.
    /// </summary>
    static T GetLastPush<T>(TestClient player, RemoteEventName news)
    {
        player.WaitForEvents();
        return Json.Read<T>(player.ReceivedEvents.FindLast(socketEvent => socketEvent.name == $"{news}").data);
    }

    /// <summary>
    /// The tests rely on the order of this history: index 0 is the earlier message, and the last
    /// index the newest.
    /// </summary>
    static string[] Read(TestClient player) =>
        [
            .. player
                .SendRequest<ReceivedChatHistoryData>(chat_get, new SimpleStringDto { Data = "general" })
                .Messages.Select(message => message.Message),
        ];

    [Fact]
    public void Existing_letters_are_translated_when_the_player_changes_the_language()
    {
        // This list was pushed by the change to German in the constructor, since the events of the
        // sign-in were skipped.
        var letter = Assert.Single(GetLastPush<List<MailDto>>(Ada, mail_list));
        // The client replaces the placeholder in the text, so the server does not translate it.
        string[] texts =
        [
            letter.Title.Title,
            letter.Title.Sender,
            letter.Content.OfType<TextMailBlockDto>().Single().text.Replace("{username}", ""),
            letter.Content.OfType<HyperlinkMailBlockDto>().Single().alias,
        ];
        Assert.All(texts, text => Assert.True(FakeGerman.IsFakeGerman(text), text));

        ChangeLanguage(English);
        // The same single letter must arrive again, now in English, so the language is not fixed
        // when the letter is created.
        Assert.Equal("Welcome to Korvo!", Assert.Single(GetLastPush<List<MailDto>>(Ada, mail_list)).Title.Title);
    }

    [Fact]
    public void Shop_offers_are_described_in_the_players_language()
    {
        var goods = GetLastPush<PersonalStoreContainer>(Ada, premium_store).StoreOffers;
        Assert.NotEmpty(goods);
        Assert.All(goods, good => Assert.True(FakeGerman.IsFakeGerman(good.Description), good.Description));
    }

    [Fact]
    public void The_default_guest_name_is_translated_but_a_chosen_name_is_not()
    {
        Assert.True(FakeGerman.IsFakeGerman(GetName()), GetName());
        ChangeLanguage(English);
        // The stored name is still the default here, so it follows the language. After the rename
        // below, it must not.
        Assert.Equal("Guest", GetName());

        SendRequest(Ada, profile_change_name, "Marta");
        ChangeLanguage(German);
        Assert.Equal("Marta", GetName());

        string GetName() => RunTurn(Ada, turn => turn.Account.Info.Name);
    }

    [Fact]
    public void Messages_of_bots_are_translated_but_those_of_players_are_not()
    {
        RunTurn(
            Ada,
            turn =>
            {
                // Acts as the first neighbour within Ada's turn, so the message comes from a bot
                // and carries a phrase with a key, not a finished text.
                var bot = turn.ForPlayer(turn.GetNeighbours()[0]);
                bot.SendMessage(
                    "general",
                    new()
                    {
                        Phrase = new()
                        {
                            Key = "clan_boss.boast_1",
                            Words = [1200],
                            Names = ["anvilgut.name"],
                        },
                    }
                );
            }
        );

        // A player's message stays as it is, even if it is the key of a text.
        const string textKey = "gossip_goose.1";
        Bob.SendRequest(chat, new SendChatMessageData { Message = textKey });

        // Ada plays in German, and Bob in English.
        string german = Read(Ada)[0];
        // The number is formatted for the reader as well: 1200 becomes "1.200" in German and
        // "1,200" in English. The name is given as a key, and it is translated too.
        Assert.StartsWith("1.200 ", german);
        Assert.True(FakeGerman.IsFakeGerman(german), german);
        string english = Read(Bob)[0];
        Assert.Equal("1,200 layers off old Anvilgut! My eyebrows will grow back.", english);

        // Bob's message is the second in the channel. Both players must see the bare key, which
        // shows that only phrases are translated.
        Assert.All([Ada, Bob], player => Assert.Equal(textKey, Read(player)[1]));
    }

    [Fact]
    public void A_player_name_made_of_digits_keeps_its_leading_zero()
    {
        var phrase = new Phrase { Key = "gossip_proud_1.1", Words = ["0700", 1200] }; // a name and a level
        // The copy must keep "0700" a string and 1200 a number. If the name were read back as a
        // number, it would appear as 700.
        var stored = Json.Copy(phrase); // The chat stores phrases as JSON.
        Assert.Equal("Did you hear? 0700 has reached level 1200!", stored.Translate(BuiltContent.Game.English));
    }

    [Fact]
    public void Neighbours_understand_and_answer_in_the_players_language()
    {
        // In this channel, neighbours only answer a player who is alone.
        Bob.Dispose();
        Server.Step();
        // A chosen name is not translated, so it can be found in the answer below.
        SendRequest(Ada, profile_change_name, "Marta");

        const string hello = "äääää"; // in the fake German
        Ada.SendRequest(chat, new SendChatMessageData { Message = $"«{hello}»!" }); // Punctuation does not matter.
        Server.Step(TimeSpan.FromSeconds(15)); // They type for up to 10 seconds.

        string answer = Read(Ada)[^1];
        Assert.Contains("Marta", answer);
        // The player's name is removed first, because its Latin letters would not pass as fake
        // German.
        Assert.True(FakeGerman.IsFakeGerman(answer.Replace("Marta", "")), answer);
    }

    [Fact]
    public void Neighbour_clans_are_found_by_their_translated_names()
    {
        Assert.Equal("River Otters", Assert.Single(SearchClans(Bob, "river otters", English)).Name);

        // This is "River Ot" in the fake German, which has an "ä" for each letter. Other clans are found by it, too.
        var clans = SearchClans(Ada, "äääää ää", German);
        Assert.NotEmpty(clans);
        // The search may return several clans here, so each result is checked instead of one
        // expected name.
        Assert.All(clans, clan => Assert.True(FakeGerman.IsFakeGerman(clan.Name), clan.Name));
        Assert.All(clans, clan => Assert.True(FakeGerman.IsFakeGerman(clan.Desc), clan.Desc));
    }

    [Fact]
    public void A_clan_renamed_by_a_player_has_the_new_name_in_all_languages()
    {
        SearchClans(Bob, "river otters", English); // The first search creates the clans of the neighbours.
        RunTurn(
            Ada,
            turn =>
            {
                // The name is changed in the stored record, without a request, so the test covers
                // only how a changed name is searched and shown.
                var otters = turn.GetRecords<Clan>().Find("clan_otters");
                otters.Name = "Flussotter";
            }
        );

        // Both searches must give exactly one clan under the new name, whichever language the
        // player sends.
        Assert.Equal("Flussotter", Assert.Single(SearchClans(Ada, "flussotter", German)).Name);
        Assert.Equal("Flussotter", Assert.Single(SearchClans(Bob, "flussotter", English)).Name);
    }

    static List<PublicClanDTO> SearchClans(TestClient player, string name, string language) =>
        player
            .SendRequest<SearchClanResultModel>(clan_search, new ClanSearchModel { Name = name, Language = language })
            .SearchResult;

    [Fact]
    public void Web_pages_use_the_language_of_the_player_or_the_browser()
    {
        // Pages are found by their attribute on non-public static methods, so a new GET page of
        // that form is tested without being listed here. The sign-in address is added by hand,
        // because it needs a query.
        var addresses = typeof(WebPage)
            .Assembly.GetTypes()
            .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.NonPublic))
            .Select(method => method.GetCustomAttribute<PageAttribute>())
            .Where(page => page?.Method == "GET")
            .Select(page => page.Path)
            .Append($"/auth/sign-in?provider=platform&state=GP_{Guid.NewGuid()}");
        // These names are not translated, so they are removed from each page before it is searched
        // for foreign letters.
        string[] names = RunTurn(
            Ada,
            turn =>
                (string[])
                    [
                        "KORVO",
                        "Korvo",
                        turn.Account.Info.Name,
                        .. turn.GetNeighbours().Select(neighbour => turn.ForPlayer(neighbour).Account.Info.Name),
                    ]
        );
        int seen = 0;
        foreach (string address in addresses)
        foreach (bool isKnown in new[] { true, false })
        {
            // A known player has a session, and the page must follow Ada's German. A stranger has
            // only the browser's list, where "xx" must be passed over in favour of "de".
            var request = isKnown
                ? Get(address) with
                {
                    SessionSecret = Server.Game.WebSessions.StartSession(Ada.Player.ID, "").SessionSecret,
                }
                : Get(address) with
                {
                    Languages = ["xx", "de"],
                };
            var reply = Server.Game.HandleRequest(request);
            // Other replies, such as data or redirects without HTML, have no text to check and do
            // not count as seen.
            if (!reply.Type.StartsWith("text/html"))
                continue;
            seen++;
            string page = Encoding.UTF8.GetString(reply.Body);
            Assert.Contains("""<html lang="de">""", page);
            // Tags are removed before entities are decoded, so that a decoded "<" is not taken for
            // a tag. Without decoding, the letters in the name of an entity would count as
            // untranslated text.
            string text = System.Net.WebUtility.HtmlDecode(Markup().Replace(page, " "));
            text = names.Aggregate(text, (rest, name) => rest.Replace(name, ""));
            // Fake German has no ASCII letters, so a single one left over reveals a text that was
            // not translated.
            Assert.False(text.Any(char.IsAsciiLetter), $"{address}: {text}");
        }
        // Guards against a search that finds no pages and so passes without a check. Each address
        // is requested twice, so more than 20 means at least 11 HTML addresses.
        Assert.True(seen > 20, $"{seen}");
    }

    static WebRequest Get(string address) => new("GET", new("http://localhost" + address), null);

    /// <summary>
    /// The first alternative removes a style or script element with its content, and must precede
    /// the second, which removes only the tag itself. Singleline lets the dot cross line breaks
    /// inside such an element.
    /// </summary>
    [GeneratedRegex("<(style|script)>.*?</\\1>|<[^>]*>", RegexOptions.Singleline)]
    private static partial Regex Markup();
}
