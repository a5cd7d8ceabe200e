namespace Korvo.LocalServer;

using System.Text;

/// <summary>Where the legal links of the side menu lead.</summary>
static class LegalPages
{
    [Page("GET", "/privacy")]
    static WebReply Privacy(GameServer server, WebRequest request) => Plain("""
        Korvo: Privacy Policy

        This server runs on your own computer and can be reached from there alone.
        It keeps your progress, and the id by which it knows you again, in the game's data folder. It sends them to nobody.
        Delete that folder, and all of it is gone.
        """);

    [Page("GET", "/terms")]
    static WebReply Terms(GameServer server, WebRequest request) => Plain("""
        Korvo: User Agreement

        This server is for playing and testing Korvo on your own computer.
        Nothing on it costs real money, and nothing that you win there is worth any. It comes as it is, without a warranty.
        """);

    static WebReply Plain(string text) => new(200, "text/plain", Encoding.UTF8.GetBytes(text));
}
