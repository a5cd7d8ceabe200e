/*
 * Lets a test see what the client reports to the attribution, analytics, crash report and social
 * network services. The constructor puts the same object into all four places in OutsideServices,
 * so calls to different services end up in one list in the order in which they were made. Start
 * brings the controllers to the point where events are sent, and Dispose puts quiet services back.
 * These places are static, so two recorders cannot be in use at the same time.
 */
namespace Korvo.Tests.Logging;

using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// Replaces all external services, and records their calls in order, as "service name {values}". The test decides when
/// the analytics service is ready.
/// </summary>
public sealed class ServiceRecorder
    : IAttributionService,
        IAnalyticsService,
        ICrashReportService,
        ISocialNetworkService,
        IDisposable
{
    /// <summary>
    /// The list stays the same object. Start and the tests clear it to leave out earlier calls.
    /// </summary>
    public readonly List<string> Calls = [];

    /// <summary>Reports that the analytics service is ready. Null until the client has started it.</summary>
    public Action OnReady;

    /// <summary>Reports whether the game is visible. Null until the client has started the social network.</summary>
    public Action<bool> OnShown;
    /// <summary>
    /// Init sets this, and nothing sets it back, so a test that needs an unstarted network needs a
    /// new recorder.
    /// </summary>
    bool _isNetworkStarted;

    public ServiceRecorder()
    {
        // The controllers keep static state, so whatever an earlier test has started is reset
        // before this recorder takes over.
        ResetServices();
        OutsideServices.Attribution = this;
        OutsideServices.Analytics = this;
        OutsideServices.CrashReports = this;
        OutsideServices.SocialNetwork = this;
    }

    public void Dispose()
    {
        // This also undoes what the test itself has started or switched off, so that the next test
        // does not inherit it.
        ResetServices();
        OutsideServices.Attribution = new QuietAttributionService();
        OutsideServices.Analytics = new QuietAnalyticsService();
        OutsideServices.CrashReports = new QuietCrashReportService();
        OutsideServices.SocialNetwork = new QuietSocialNetworkService();
    }

    /// <summary>Starts both services that need a start.</summary>
    public ServiceRecorder Start()
    {
        new AppsFlyerController().Init("7", "push token");
        new Dev2DevController().Init("1.0 (1)", "7", "account", 3, "", false);
        // OnReady is null until Dev2DevController.Init has led to the start of the analytics
        // service, so this call must come after it.
        OnReady();
        // Removes the lines of the start itself, such as "analytics start", so tests can compare
        // the whole list.
        Calls.Clear();
        return this;
    }

    static void ResetServices()
    {
        AppsFlyerController.Reset();
        Dev2DevController.Reset();
        Dev2DevHelper.Reset();
        // A test may have switched this off, and it is static like the controllers.
        OutsideServices.IsStatisticsAllowed = true;
    }

    /// <summary>
    /// Null leaves the bare name, while an empty dictionary is still written. This is why one event
    /// can appear as "attribution craft_x50" and "crash craft_x50 {}".
    /// </summary>
    void RecordCall(string name, object values = null) =>
        Calls.Add(values == null ? name : $"{name} {Json.Write(values)}");

    public string DeviceId => "device";
    public string UserId { get; set; }

    /// <summary>
    /// Empty methods like this one leave no line, so such calls do not disturb comparisons of the
    /// whole list.
    /// </summary>
    void IAttributionService.SetDebug(bool isOn) { }

    void IAttributionService.SetCustomerUserId(string userId) => RecordCall("attribution user " + userId);

    void IAttributionService.Start(string devKey, string iosAppId) => RecordCall("attribution start");

    void IAttributionService.SetUninstallToken(string token) { }

    void IAttributionService.SendEvent(string eventName, IReadOnlyDictionary<string, string> values) =>
        RecordCall("attribution " + eventName, values);

    void IAttributionService.StartAdRevenue() { }

    void IAttributionService.SendAdRevenue(
        string network,
        string mediationNetwork,
        double revenue,
        string currency,
        IReadOnlyDictionary<string, string> values
    ) => RecordCall($"attribution ad {network} {mediationNetwork} {revenue} {currency}", values);

    /// <summary>
    /// Keeps the callback instead of calling it, so a test can also look at the time before the
    /// service is ready.
    /// </summary>
    void IAnalyticsService.Start(string appKey, string applicationVersion, string userId, int level, Action onReady)
    {
        UserId = userId;
        OnReady = onReady;
        RecordCall($"analytics start {applicationVersion} {userId} {level}");
    }

    void IAnalyticsService.SetCurrentLevel(int level) => RecordCall("analytics current level " + level);

    void IAnalyticsService.SetUserCard(string key, string value) => RecordCall($"analytics card {key} {value}");

    void IAnalyticsService.Tutorial(int step) => RecordCall("analytics tutorial " + step);

    void IAnalyticsService.LevelUp(int level) => RecordCall("analytics level " + level);

    void IAnalyticsService.RealCurrencyPayment(string orderId, double price, string productId, string currencyCode) =>
        RecordCall($"analytics payment {orderId} {price} {productId} {currencyCode}");

    void IAnalyticsService.CurrencyAccrual(string currencyName, int amount, string source) =>
        RecordCall($"analytics income {amount} {currencyName} {source}");

    void IAnalyticsService.VirtualCurrencyPayment(
        string purchaseId,
        string purchaseType,
        int amount,
        IReadOnlyDictionary<string, int> resources
    ) => RecordCall($"analytics purchase {purchaseId} {purchaseType} {amount}", resources);

    void IAnalyticsService.CurrentBalance(IReadOnlyDictionary<string, long> balance) =>
        RecordCall("analytics balance", balance);

    void IAnalyticsService.CustomEvent(string eventName, IReadOnlyDictionary<string, object> parameters) =>
        RecordCall("analytics " + eventName, parameters);

    bool ICrashReportService.IsCollecting => true;

    /// <summary>
    /// Ends the check before the method returns, so no test has to wait for it.
    /// </summary>
    void ICrashReportService.CheckDependencies(Action<string> onEnd) => onEnd(null);

    void ICrashReportService.Start() => RecordCall("crash start");

    void ICrashReportService.SetCustomKey(string key, string value) => RecordCall($"crash {key} {value}");

    void ICrashReportService.SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) =>
        RecordCall("crash " + eventName, parameters);

    bool ISocialNetworkService.IsInitialized => _isNetworkStarted;

    void ISocialNetworkService.ActivateApp() => RecordCall("social activation");

    void ISocialNetworkService.Init(Action onEnd, Action<bool> onShown)
    {
        // This and OnShown are set before onEnd runs, because code in that callback may already
        // ask whether the network is initialized.
        _isNetworkStarted = true;
        OnShown = onShown;
        onEnd();
    }

    void ISocialNetworkService.SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) =>
        RecordCall("social " + eventName, parameters);

    /// <summary>
    /// The line contains the parameters but neither the price nor the currency.
    /// </summary>
    void ISocialNetworkService.SendPurchase(
        decimal price,
        string currency,
        IReadOnlyDictionary<string, object> parameters
    ) => RecordCall("social purchase", parameters);
}
