namespace Korvo.LocalServer;

/// <summary>The HTTP requests that a client sends before it opens its socket.</summary>
static class StartUpPages
{
    [Page("POST", "/status")]
    static WebReply Discovery(GameServer server, WebRequest request) =>
        WebReply.Of(
            new ServerMetadata
            {
                Environment = server.Realm.IsForTests ? EnvironmentType.dev : EnvironmentType.prod,
                AppId = Realm.AppId,
                CDN = $"http://{server.Address}/content",
                AuthHost = $"http://{server.Address}",
                PlatformHost = $"http://{server.Address}",
                LocalizationCDN = $"http://{server.Address}/content",
                VersionStatus = server.Realm.VersionStatus,
                CountryCode = "GB",
                LoggerHost = "",
                ClearAll = 1,
                ClearPhoto = 1,
            }
        );

    [Page("POST", "/auth")]
    static WebReply Token(GameServer server, WebRequest request)
    {
        var asked = request.Read<AuthRequestModel>();
        var token = (asked.AppId, asked.Credential?.Type) switch
        {
            (Realm.AppId, CredentialType.DEVICE) => server.Tokens.IssueToGuest(asked.Credential.Value),
            (Realm.AppId, CredentialType.PLATFORM) => server.Tokens.Issue(
                server.RunTurn(0, turn => turn.TownOf(asked.Credential.Value))
            ),
            _ => throw new Refusal(ServerError.ERROR_TOKEN_CLAIM_FAILED),
        };
        return WebReply.Of(token);
    }

    [Page("GET", "/realm/")]
    static WebReply Status(GameServer server, WebRequest request) =>
        WebReply.Of(server.Realm.Describe(server.Address, server.Content.Hash));

    [Page("GET", "/config")]
    static WebReply Configuration(GameServer server, WebRequest request) =>
        new(200, "application/gzip", server.Content.Download);

    [Page("GET", "/account/public/info")]
    static WebReply Profile(GameServer server, WebRequest request)
    {
        if (!int.TryParse(request.Query("id"), out int id) || !server.Accounts.Exists(id))
            return WebReply.Error(404, "Account not found.");
        bool hasOwner = server.RunTurn(0, turn => turn.UserWhoOwns(id)) != null;
        return WebReply.Of(
            new PlayerPublicData
            {
                accountId = id,
                uuid = Account.NameOf(id),
                authorizationMethods = hasOwner ? [AuthorizationMethods.PLATFORM] : [],
            }
        );
    }

    /// <summary>
    /// The score decides the graphics settings of the client. Every graphics card is fast enough for the highest ones;
    /// without one, the processor has to draw, and gets the lowest.
    /// </summary>
    [Page("GET", "/score")]
    static WebReply DeviceScore(GameServer server, WebRequest request)
    {
        string gpu = request.Query("gpu") ?? "";
        bool isSoftware =
            gpu.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase)
            || gpu.Contains("software", StringComparison.OrdinalIgnoreCase);
        return WebReply.Of(
            new
            {
                platform = request.Query("platform"),
                name = gpu,
                score = isSoftware ? 3000 : 20_000,
            }
        );
    }

    [Page("GET", "/content/")]
    static WebReply Content(GameServer server, WebRequest request) =>
        server.Content.Find(request.Path["/content/".Length..]) is { } file
            ? new(200, "application/octet-stream", [], file)
            : WebReply.Error(404, "No such file.");
}
