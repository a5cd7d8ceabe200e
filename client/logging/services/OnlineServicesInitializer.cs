namespace Korvo.Logging;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

/// <summary>
/// Starts the platform's online services, once in the life of the process, for the realm that the client belongs to.
/// </summary>
public sealed class OnlineServicesInitializer(SpecialReactiveProperty<EnvironmentType> realmType) : IInitializable
{
    static bool _isInit;

    readonly SpecialReactiveProperty<EnvironmentType> _realmType = realmType;

    public string GetEnvironment() => $"{_realmType.Value}";

    public void Initialize()
    {
        if (_isInit)
            return;
        VantorLog.Log(LogCategory.PAYMENT, "Starting the online services");
        OutsideServices.Online.Start(
            GetEnvironment(),
            error =>
            {
                _isInit = error == null;
                VantorLog.Log(
                    LogCategory.PAYMENT,
                    _isInit ? "The online services have started" : "The online services did not start: " + error
                );
            }
        );
    }

    /// <summary>As if the process had just started.</summary>
    internal static void Reset() => _isInit = false;
}
