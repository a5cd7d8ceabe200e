namespace Korvo.Logging;

/// <summary>
/// Sends log lines to the log collector. So that an error in every frame does not flood it, each line is sent at most
/// once per second, and each of the engine's errors only once.
/// </summary>
public static class QuibrelLog
{
    /// <summary>Protects the lists and the counter, because the engine can report exceptions from any thread.</summary>
    static readonly Lock WriteLock = new();

    /// <summary>The hashes of the lines that were sent in the current second.</summary>
    static readonly List<int> hashs = [];

    /// <summary>The hashes of the engine's errors that were sent.</summary>
    static readonly List<int> _hashErrorList = [];
    static string launchSessionID = "";
    static string sessionID = "";
    static string projectID = "";
    static string userID = "";
    static long count;
    static int lastUpdate;

    public static event Action OnSessionIdChanged;

    public static string GetSessionID => sessionID;

    /// <summary>
    /// Starts a session with a new id. The first half of the id stays the same until the program ends.
    /// </summary>
    /// <param name="OtherParam">The name of the graphics card. The game leaves it empty.</param>
    public static void Init(string ProjectId, string OtherParam, string host)
    {
        Udpclient.Host = host;
        if (launchSessionID == "")
            launchSessionID = Util.RandomString(24);
        UpdateSid(launchSessionID + "_" + Util.RandomString(24));
        projectID = ProjectId;
        SendCustomLogMessage("LogIn", "Init", new InitObject(gpu: OtherParam).ToJson());

        EngineConsole.Logged -= SendEngineError;
        EngineConsole.Logged += SendEngineError;
        EngineConsole.ListenToEngine();
        EngineConsole.Write("LogManager inited!");
    }

    public static void UpdateSid(string newSid)
    {
        lock (WriteLock)
        {
            sessionID = newSid;
            count = 0;
            // Allows the same lines again. Otherwise, a restart within the same second would skip its first line.
            hashs.Clear();
        }
        OnSessionIdChanged?.Invoke();
    }

    public static void SetUserID(string UserID) => userID = Util.XmlFormat(UserID);

    public static void ChangeHost(string host)
    {
        if (!string.IsNullOrEmpty(host))
            Udpclient.Host = host;
    }

    public static void SendCustomLogMessage(string Type, string cmd, string value)
    {
        lock (WriteLock)
        {
            if (!Validate(HashCode.Combine(Type, cmd, value)))
                return;

            count++;
            // XmlFormat also hides secrets.
            Udpclient.Send(
                new LogObject(
                    projectID,
                    userID,
                    sessionID,
                    Util.XmlFormat(Type),
                    Util.XmlFormat(cmd),
                    count,
                    Util.XmlFormat(value)
                ).ToJson()
            );
        }
    }

    public static void SendError(string Condition, string StackTrace) =>
        SendCustomLogMessage("SYSTEM", "ERROR", $"{Condition} ({StackTrace})");

    [Unused]
    public static void SendCustomError(string ErrorText) => SendCustomLogMessage("Error", "Custom", ErrorText);

    [Unused]
    public static void SendPaymentInfo(string BundleItem) => SendCustomLogMessage("Payment", "Buy", BundleItem);

    [Unused]
    public static void SendAdsBanner(string AdsPlatform) => SendCustomLogMessage("Ads", "Banner", AdsPlatform);

    [Unused]
    public static void SendAdsOfferWall(string AdsPlatform, string RewardValue) =>
        SendCustomLogMessage("Ads", "OfferWall", new OfferwallObject(AdsPlatform, RewardValue).ToJson());

    [Unused]
    public static void SendUserRequest(string problemType, string text) =>
        SendCustomLogMessage("UserRequest", problemType, text);

    /// <summary>Remembers the line. Returns false if it was already sent in this second.</summary>
    static bool Validate(int hash)
    {
        int now = Util.ClientTimeInSeconds;
        if (now != lastUpdate)
            hashs.Clear();
        lastUpdate = now;

        if (hashs.Contains(hash))
            return false;

        hashs.Add(hash);
        return true;
    }

    static void SendEngineError(string condition, string stackTrace, LogType type)
    {
        if (type != LogType.ERROR)
            return;
        int hash = HashCode.Combine(Util.XmlFormat(stackTrace), Util.XmlFormat(condition));
        lock (WriteLock)
        {
            if (_hashErrorList.Contains(hash))
                return;
            _hashErrorList.Add(hash);
        }
        SendError(condition, stackTrace);
    }

    /// <summary>Resets the static state, for tests and tools.</summary>
    internal static void Reset()
    {
        EngineConsole.Logged -= SendEngineError;
        OnSessionIdChanged = null;
        hashs.Clear();
        _hashErrorList.Clear();
        launchSessionID = "";
        sessionID = "";
        projectID = "";
        userID = "";
        count = 0;
        lastUpdate = 0;
    }
}
