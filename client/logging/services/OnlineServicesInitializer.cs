/*
 * Passes the realm's name to the platform's online services and keeps the outcome in a static
 * flag, which instances share. Initialize returns at once when the flag is set.
 */
namespace Korvo.Logging;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Starts the platform's online services once per process, for the client's realm.</summary>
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
                // Only a null error counts as a start. After a failure the flag stays false, so a
                // later Initialize tries again.
                _isInit = error == null;
                VantorLog.Log(
                    LogCategory.PAYMENT,
                    _isInit ? "The online services have started" : "The online services did not start: " + error
                );
            }
        );
    }

    /// <summary>Resets the static state, for tests and tools.</summary>
    internal static void Reset() => _isInit = false;
}
