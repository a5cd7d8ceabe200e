namespace Korvo.LocalServer;

/// <summary>The HTTP requests that a client sends before it opens its socket.</summary>
static class StartUpPages
{
    [Page("POST", "/status")]
    static WebReply GetServerMetadata(GameServer server, WebRequest request) =>
        WebReply.FromRecord(
            new ServerMetadata
            {
                Environment = server.Realm.IsTestRealm ? EnvironmentType.dev : EnvironmentType.prod,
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

    /// <summary>
    /// Issues the token for a sign-in. A guest proves who he is by the secret of his device, and a web user by the
    /// secret of a sign-in on the web page.
    /// </summary>
    [Page("POST", "/auth")]
    static WebReply IssueToken(GameServer server, WebRequest request)
    {
        var authRequest = request.ReadJson<AuthRequestModel>();
        var credential = authRequest.Credential;
        if (authRequest.AppId != Realm.AppId || credential == null)
            throw new Refusal(ServerError.ERROR_TOKEN_CLAIM_FAILED);

        switch (credential.Type)
        {
            case CredentialType.DEVICE:
                return WebReply.FromRecord(server.Tokens.IssueToGuest(credential.Value));
            case CredentialType.PLATFORM:
                int player = server.RunRealmTurn(turn => turn.GetOrCreatePlayer(credential.Value));
                return WebReply.FromRecord(server.Tokens.Issue(player));
            default:
                throw new Refusal(ServerError.ERROR_TOKEN_CLAIM_FAILED);
        }
    }

    [Page("GET", "/realm/")]
    static WebReply GetRealmStatus(GameServer server, WebRequest request) =>
        WebReply.FromRecord(server.Realm.GetInfo(server.Address, server.Content.ConfigurationHash));

    [Page("GET", "/config")]
    static WebReply GetConfiguration(GameServer server, WebRequest request) =>
        new(200, "application/gzip", server.Content.CompressedConfiguration);

    [Page("GET", "/account/public/info")]
    static WebReply GetPublicProfile(GameServer server, WebRequest request)
    {
        if (!int.TryParse(request.GetQueryValue("id"), out int id) || !server.Accounts.Exists(id))
            return WebReply.Error(404, "Account not found.");

        bool isWebUser = server.RunRealmTurn(turn => turn.FindUserByPlayer(id) != null);
        return WebReply.FromRecord(
            new PlayerPublicData
            {
                accountId = id,
                uuid = Account.FormatAccountId(id),
                authorizationMethods = isWebUser ? [AuthorizationMethods.PLATFORM] : [],
            }
        );
    }

    /// <summary>
    /// The score decides the graphics settings of the client. With a graphics card, it gets the highest settings.
    /// Without one, the processor has to render everything, so the client gets the lowest settings.
    /// </summary>
    [Page("GET", "/score")]
    static WebReply GetDeviceScore(GameServer server, WebRequest request)
    {
        string gpu = request.GetQueryValue("gpu") ?? "";
        bool isSoftware =
            gpu.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase)
            || gpu.Contains("software", StringComparison.OrdinalIgnoreCase);
        return WebReply.FromRecord(
            new
            {
                platform = request.GetQueryValue("platform"),
                name = gpu,
                score = isSoftware ? 3000 : 20_000,
            }
        );
    }

    [Page("GET", "/content/")]
    static WebReply GetContentFile(GameServer server, WebRequest request) =>
        server.Content.FindPublicFile(request.Path["/content/".Length..]) is { } file
            ? new(200, "application/octet-stream", [], file)
            : WebReply.Error(404, "No such file.");
}
