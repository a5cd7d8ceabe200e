namespace Korvo.DevTools;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>
/// Selects the teams for a simulated battle. The start button does nothing, because no server supports such battles
/// yet.
/// </summary>
public sealed class SimPanel : Component
{
    [Authored("first")]
    TextField _teamOne;

    [Authored("second")]
    TextField _teamTwo;

    [Authored("map")]
    TextField _mapId;

    [Authored("times")]
    TextField _count;

    [Authored("status")]
    Label _status;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void OnEnabled() => _gameMessenger.Subscribe<SimReportEventSignal>(OnReport);

    protected override void OnDisabled() => _gameMessenger.Unsubscribe<SimReportEventSignal>(OnReport);

    public void RunSim() { }

    static void OnReport(SimReportEventSignal report) { }
}
