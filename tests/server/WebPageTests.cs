namespace Korvo.Tests.Server;

using System.Text;
using Korvo.LocalServer;

public sealed class WebPageTests : ServerFixture
{
    [Theory]
    [InlineData("shop?category=gems", "/shop?category=gems")]
    [InlineData("/", "/")]
    [InlineData(null, "/")]
    [InlineData("//site.example/x", "/site.example/x")]
    [InlineData("/\\site.example", "/site.example")]
    [InlineData("/\t/site.example", "/site.example")]
    [InlineData("https://site.example", "/https://site.example")]
    public void Pages_opened_from_the_game_sign_in_and_stay_on_this_site(string page, string path)
    {
        string token = Server.Game.Tokens.Issue(Ada.Player.ID).Token;
        var reply = Get($"/token-auth?token={token}&redirect={Uri.EscapeDataString(page ?? "")}&app=korvo");
        Assert.Equal(303, reply.Status);
        Assert.Equal(path, reply.Location);
        Assert.Equal(Ada.Player.ID, FindPlayer(reply.SessionSecret));

        // The token itself is no secret of a session.
        Assert.Null(FindPlayer(token));
    }

    [Fact]
    public void A_session_ends_after_twelve_hours()
    {
        string token = Server.Game.Tokens.Issue(Ada.Player.ID).Token;
        string secret = Get($"/token-auth?token={token}&redirect=/").SessionSecret;

        Server.Step(TimeSpan.FromHours(11.9));
        Assert.Equal(Ada.Player.ID, FindPlayer(secret));

        Server.Step(TimeSpan.FromHours(0.1));
        Assert.Null(FindPlayer(secret));
    }

    /// <summary>The player of a session; null if there is no session with this secret.</summary>
    int? FindPlayer(string secret) =>
        Server.Game.WebSessions.FindPlayer(new("GET", new("http://localhost/"), null) { SessionSecret = secret });

    [Fact]
    public void A_wrong_token_does_not_sign_in()
    {
        var reply = Get("/token-auth?token=wrong&redirect=/");
        Assert.Equal(403, reply.Status);
        Assert.Null(reply.SessionSecret);
    }

    [Fact]
    public void Text_inserted_into_a_page_is_HTML_encoded()
    {
        // The number gets a decimal point, whatever the language of the machine is.
        FormattableString[] rows = [$"<li>{"<script>"}</li>", $"<li>{2.5}</li>"];
        string page = Encoding.UTF8.GetString(
            WebPage.Create(BuiltContent.Game.English, "A & B", $"<ul>{rows}</ul>").Body
        );
        Assert.Contains("<h1>A &amp; B</h1>", page);
        Assert.Contains("<ul><li>&lt;script&gt;</li><li>2.5</li></ul>", page);
    }

    WebReply Get(string address) => Server.Game.HandleRequest(new("GET", new("http://localhost" + address), null));
}
