/*
 * Serves two fixed English texts that depend on neither the session nor the reader's language.
 * PageRouter finds both methods by their attributes, so nothing calls them directly.
 */
namespace Korvo.LocalServer;

/// <summary>Where the legal links of the side menu lead.</summary>
static class LegalPages
{
    /// <summary>
    /// Nothing ties this wording to the code: whoever changes what the server stores, its data
    /// folder or the --data option must change the text by hand.
    /// </summary>
    [Page("GET", "/privacy")]
    static WebReply Privacy(GameServer server, WebRequest request) =>
        WebPage.Show(
            "Privacy Policy",
            $"""
            <p>This server runs on your own computer and listens to that computer alone.</p>
            <p>It keeps your progress, a code of your device, and hashes of the secrets by which it knows you again:
            of your device's, and of your password if you have made an account.
            Whoever else plays on it can learn of your account; it passes nothing on to any other server.</p>
            <p>The game keeps its sign-in, its settings, downloaded content and logs.</p>
            <p>All this lies in the folder “korvo” among your user's local application data, unless --data has named another.
            Close the game and the server and delete that folder, and it is gone.</p>
            """
        );

    /// <summary>
    /// Both parameters are unused, but PageRouter can only make its delegate from a method with
    /// this signature.
    /// </summary>
    [Page("GET", "/terms")]
    static WebReply Terms(GameServer server, WebRequest request) =>
        WebPage.Show(
            "User Agreement",
            $"""
            <p>This server is for playing and testing Korvo on your own computer.</p>
            <p>It takes no real money, and pays none.</p>
            """
        );
}
