/*
 * Builds signed JSON requests that report game starts and in-app events to the attribution
 * service, and posts them over HTTP. Start and LogEvent fill a request from the shared state
 * (device id, customer id, sharing filter) and pass it to Send, which asks OutsideServices for
 * permission and posts it. HandleReply logs the outcome. Accepted starts raise a counter in Prefs,
 * from which the next Start chooses between a first open and a session. The customer id must be
 * set before Start, and Start must come before LogEvent, because otherwise the call only writes a
 * warning.
 */
namespace Korvo.Logging;

using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;
using Korvo.Engine;

/// <summary>
/// A client for the web API of the attribution service. It is for desktop stores, because the service has no library
/// for them. A build for such a store must create and start this client with the keys of the account.
/// </summary>
[Unused]
public sealed partial class AppsflyerSteamModule
{
    const string COUNTER_KEY = "af_counter";
    const string DEVICE_KEY = "af_device_id";
    const int MaxSystemVersionLength = 23;

    /// <summary>
    /// IncludeFields is needed because the request classes have public fields and no properties, so
    /// their JSON would be empty without it. Null fields are left out, so a start carries no event
    /// name or parameters.
    /// </summary>
    static readonly JsonSerializerOptions JsonOptions = new()
    {
        IncludeFields = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    /// <summary>The address for events. A build for a store must set it.</summary>
    public static string Endpoint = "";

    /// <summary>The address for test events. A build for a store must set it.</summary>
    public static string SandboxEndpoint = "";

    readonly string _devkey;
    readonly string _appid;
    readonly bool _isSandbox;
    readonly bool _collectSteamUid;
    readonly Component _hostComponent;
    readonly string _af_device_id;
    List<string> _sharingFilter;
    /// <summary>
    /// Number of accepted starts, first opens and sessions together. HandleReply writes each change
    /// to Prefs, so the count survives a restart.
    /// </summary>
    int _af_counter;
    string _cuid;
    bool isStopped = true;

    /// <param name="hostComponent">Replies are ignored once this component has been destroyed.</param>
    public AppsflyerSteamModule(
        string devkey,
        string appid,
        Component hostComponent,
        bool isSandbox = false,
        bool collectSteamUid = true
    )
    {
        _devkey = devkey;
        _appid = appid;
        _hostComponent = hostComponent;
        _isSandbox = isSandbox;
        _collectSteamUid = collectSteamUid;
        _af_counter = Prefs.GetInt(COUNTER_KEY);
        _af_device_id = Prefs.GetString(DEVICE_KEY);
        if (_af_device_id == "")
        {
            // Stored at once, so that later runs report the same device. Losing the stored value
            // makes this a new device for the service.
            _af_device_id = GenerateGuid();
            Prefs.Set(DEVICE_KEY, _af_device_id);
        }
        Instance = this;
    }

    /// <summary>The last instance that was created.</summary>
    public static AppsflyerSteamModule Instance { get; private set; }

    public string GetAppsFlyerUID() => _af_device_id;

    public static string GenerateGuid() => Guid.NewGuid().ToString();

    /// <summary>Always false, because the date of the installation is unknown.</summary>
    public bool IsInstallOlderThanDate(DateTime date) => false;

    public void SetCustomerUserId(string cuid)
    {
        // The id is fixed while the client runs. It can be changed again after Stop.
        if (!isStopped)
        {
            EngineConsole.WriteWarning("Cannot set CustomerUserID while the SDK has started.");
            return;
        }
        EngineConsole.Write("Customer User ID has been set");
        _cuid = cuid;
    }

    public void SetSharingFilterForPartners(List<string> sharingFilter)
    {
        SetSharingFilter(sharingFilter);
        EngineConsole.Write("Sharing filter for partners has been set");
    }

    /// <summary>
    /// Keeps the caller's list itself, not a copy. Requests read it when they are created, so a
    /// change applies from the next request on, even after Start.
    /// </summary>
    public void SetSharingFilter(List<string> sharingFilter) => _sharingFilter = sharingFilter;

    public void Start(bool skipFirst = false)
    {
        // Set before any reply arrives, so events are accepted even if the start request fails or
        // is not permitted.
        isStopped = false;
        // An installation counts as new until the service has accepted two starts.
        bool isNewInstallation = _af_counter <= 1 && !skipFirst;
        Send(
            isNewInstallation ? AppsflyerRequestType.FIRST_OPEN_REQUEST : AppsflyerRequestType.SESSION_REQUEST,
            CreateRequestData()
        );
    }

    public void Stop()
    {
        isStopped = true;
        EngineConsole.WriteWarning("Appsflyer SDK has been stopped.");
    }

    public void LogEvent(
        string event_name,
        Dictionary<string, string> event_parameters,
        Dictionary<string, string> event_custom_parameters = null
    )
    {
        if (isStopped)
        {
            EngineConsole.WriteWarning("Cannot send LogEvent, the Appsflyer SDK is stopped");
            return;
        }
        var data = CreateRequestData();
        data.event_name = event_name;
        data.event_parameters = event_parameters;
        data.event_custom_parameters = event_custom_parameters;
        Send(AppsflyerRequestType.INAPP_EVENT_REQUEST, data);
    }

    /// <summary>
    /// Reads the customer id and the filter at the time of the call, and gives every request its
    /// own id and timestamp.
    /// </summary>
    RequestData CreateRequestData() =>
        new()
        {
            timestamp = $"{Clock.WallClock.GetUtcNow().ToUnixTimeMilliseconds()}",
            device_os_version = FormatSystemVersion(RuntimeInformation.OSDescription),
            device_model = $"{RuntimeInformation.OSArchitecture}",
            app_version = "1.0.0",
            device_ids = [new() { type = "custom", value = _af_device_id }],
            request_id = GenerateGuid(),
            customer_user_id = _cuid,
            sharing_filter = _sharingFilter,
        };

    /// <summary>Removes all characters that the service does not accept in a version.</summary>
    internal static string FormatSystemVersion(string description)
    {
        // For example, "Linux 6.1.0" becomes "Linux-6.1.0", then "-6.1.0" without the letters, and
        // finally "6.1.0".
        string version = description.Replace(" (", "").Replace("%20", "-").Replace(' ', '-');
        version = InvalidVersionCharacters().Replace(version, "");
        if (version.StartsWith('-'))
            version = version[1..];
        // Shortened last, so that only accepted characters use up the 23 places.
        return Util.Truncate(version, MaxSystemVersionLength);
    }

    void Send(AppsflyerRequestType type, RequestData data)
    {
        // Starts have no event name, so they are recorded under the name of their type, such as
        // SESSION_REQUEST. Without permission nothing is posted, and the counter stays as it is.
        if (!OutsideServices.RecordEventIfAllowed("attribution", data.event_name ?? $"{type}", data.event_parameters))
            return;
        // Serialized once, because the Authorization header is an HMAC-SHA256 of exactly these
        // bytes, keyed with the developer key. Any change to the body after signing would
        // invalidate it.
        byte[] body = JsonSerializer.SerializeToUtf8Bytes(data, JsonOptions);
        string path = type switch
        {
            AppsflyerRequestType.FIRST_OPEN_REQUEST => "/v1.0/c2s/first_open/app/steam/",
            AppsflyerRequestType.SESSION_REQUEST => "/v1.0/c2s/session/app/steam/",
            _ => "/v1.0/c2s/inapp/app/steam/",
        };
        // The app id follows the path directly, so each path must end with a slash. Parentheses
        // are removed from the system description because the user agent puts it in parentheses
        // itself.
        var call = new HttpCall
        {
            Method = "POST",
            Url = (_isSandbox ? SandboxEndpoint : Endpoint) + path + _appid,
            Body = body,
            Headers =
            {
                ("Authorization", Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(_devkey), body))),
                (
                    "user-agent",
                    $"Valve/Steam HTTP Client 1.0 ({_appid})/({RuntimeInformation.OSDescription.Replace("(", "").Replace(")", "")})"
                ),
            },
        };
        AsyncServices.Http.Send(
            call,
            reply =>
            {
                // A start whose reply is ignored here does not raise the counter, even if the
                // service accepted it.
                if (_hostComponent.IsAlive)
                    HandleReply(type, reply);
            }
        );
    }

    void HandleReply(AppsflyerRequestType type, HttpReply reply)
    {
        EngineConsole.Write("Request type: " + type);
        string result = reply.IsSuccess ? "Success" : "ProtocolError";
        // A connection error takes precedence over the status.
        if (reply.Error != null)
            result = "ConnectionError";
        EngineConsole.Write("Is success: " + result);
        EngineConsole.Write("Response Code: " + reply.Status);
        if (reply.Error != null)
        {
            EngineConsole.WriteError("Error While Sending: " + reply.Error);
        }
        else if (reply.Status is 200 or 202)
        {
            // Only starts count. Otherwise two events would be enough to end the first-open phase.
            bool isStart = type != AppsflyerRequestType.INAPP_EVENT_REQUEST;
            if (isStart)
            {
                _af_counter++;
                Prefs.Set(COUNTER_KEY, _af_counter);
            }
        }
        else
        {
            EngineConsole.WriteError("error: " + reply.ErrorMessage);
            EngineConsole.WriteError(
                _isSandbox ? "error details: " + reply.Text : "Use the sandbox to see the error details."
            );
        }
    }

    /// <summary>
    /// The last hyphen in the brackets is a literal character, not a range.
    /// </summary>
    [GeneratedRegex("[^0-9.+-]")]
    private static partial Regex InvalidVersionCharacters();

    /// <summary>
    /// Selects the path of the request. The names appear in logs and records, but the numbers are
    /// not sent.
    /// </summary>
    enum AppsflyerRequestType : long
    {
        FIRST_OPEN_REQUEST = 100,
        SESSION_REQUEST = 101,
        INAPP_EVENT_REQUEST = 102,
    }

    /// <summary>The names of the fields are those of the service's API.</summary>
    sealed class RequestData
    {
        public string timestamp;
        public string device_os_version;
        public string device_model;
        public string app_version;
        public List<DeviceIDs> device_ids;
        public string request_id;
        /// <summary>
        /// Part of every body, because a bool is never null and so is not left out.
        /// </summary>
        public bool limit_ad_tracking;
        public string event_name;
        public string customer_user_id;
        public List<string> sharing_filter;
        public Dictionary<string, string> event_parameters;
        public Dictionary<string, string> event_custom_parameters;
    }

    sealed class DeviceIDs
    {
        public string type;
        public string value;
    }
}
