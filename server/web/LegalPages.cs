namespace Korvo.LocalServer;

using System.Text;

/// <summary>Where the legal links of the side menu lead.</summary>
static class LegalPages
{
    [Page("GET", "/privacy")]
    static WebReply Privacy(GameServer server, WebRequest request) => Plain("""
        Korvo: Privacy Policy

        This server runs on your own computer and listens to that computer alone.
        It keeps your progress, a code of your device, and hashes of the secrets by which it knows you again.
        Whoever else plays on it can learn of your account; it passes nothing on to any other server.
        The game keeps its sign-in, its settings, downloaded content and logs.
        All this lies in the folder "korvo" among your user's local application data, unless --data has named another.
        Close the game and the server and delete that folder, and it is gone.
        """);

    [Page("GET", "/terms")]
    static WebReply Terms(GameServer server, WebRequest request) => Plain("""
        Korvo: User Agreement

        This server is for playing and testing Korvo on your own computer.
        It takes no real money, and pays none.
        """);

    static WebReply Plain(string text) => new(200, "text/plain", Encoding.UTF8.GetBytes(text));
}
