namespace Korvo.Logging;

/// <summary>Defines which balances the analytics events contain, and requests them from the game.</summary>
public sealed class Dev2DevHelper
{
    public const string POWER_FIELD_NAME = "power";
    public const string USER_POWER_FIELD_NAME = "user_pwr";
    public const string LEVEL_FIELD_NAME = "level";

    static readonly string[] _allCurrencies = ["soft", "hard", "food", POWER_FIELD_NAME, USER_POWER_FIELD_NAME];
    static readonly string[] _mainCurrencies = ["hard"];
    static readonly string[] _eventCurrencies = ["event_ny_candy"];
    static readonly string[] _currencies = [LEVEL_FIELD_NAME];
    static readonly string[] _battleCurrencies = [POWER_FIELD_NAME, USER_POWER_FIELD_NAME, LEVEL_FIELD_NAME];

    static Dev2DevHelper _singleton;

    readonly Func<IReadOnlyList<string>, OrderedDictionary<string, long>> _onGetData;

    /// <summary>Creates an instance without a callback. Events then contain no balances.</summary>
    public Dev2DevHelper() { }

    /// <summary>Creates the instance that all events use from now on.</summary>
    public Dev2DevHelper(Func<IReadOnlyList<string>, OrderedDictionary<string, long>> onGetData)
    {
        _onGetData = onGetData;
        _singleton = this;
    }

    public static Dev2DevHelper Singleton => _singleton ??= new();

    public OrderedDictionary<string, long> GetAllCurrencyForAnalytics() => _onGetData?.Invoke(_allCurrencies);

    public OrderedDictionary<string, long> GetCurrencyForAnalytics() => _onGetData?.Invoke(_currencies);

    public OrderedDictionary<string, long> GetBattleCurrencyForAnalytics() => _onGetData?.Invoke(_battleCurrencies);

    public bool IsMainCurrency(string currency) => _mainCurrencies.Contains(currency);

    public bool IsEventCurrency(string currency) => _eventCurrencies.Contains(currency);

    /// <summary>Resets the static state, for tests and tools.</summary>
    internal static void Reset() => _singleton = null;
}
