namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Net;

/// <summary>
/// Blocks a button with <see cref="Button.Careful"/> until the server has answered the request that the click has sent,
/// and shows a spinner if that takes long. If the reply is lost, the button works again after a timeout.
/// </summary>
public sealed class PendingTaps(GameMessenger messenger, [Id("MetaSocket")] WebSocketClient server)
    : IInitializable,
        ITickable,
        IDisposable
{
    const double SpinnerDelay = 0.3;

    /// <summary>
    /// The maximum time for which a button is blocked. After the same time, <see cref="WebSocketClient"/> gives up a
    /// silent server, so no reply can follow.
    /// </summary>
    const double MaxWaitSeconds = 30;

    readonly List<Tap> _taps = [];
    IDisposable _subscription;

    public void Initialize() => _subscription = messenger.Subscribe<RequestToServerSignal>(OnRequest);

    public void Dispose() => _subscription.Dispose();

    void OnRequest(RequestToServerSignal signal)
    {
        if (signal.RequestState == RequestToServerSignal.RequestStates.Finished)
            End(tap => tap.Request == signal.Package);
        else if (UiInput.ClickedButton is { Careful: true } button) // Null, except while a click is handled.
        {
            button.IsWaiting = true;
            _taps.Add(new(button, signal.Package, Clock.UnscaledTime));
        }
    }

    public void Tick()
    {
        if (_taps.Count == 0)
            return;
        End(tap => !server.IsConnected || Clock.UnscaledTime - tap.Time > MaxWaitSeconds);
        foreach (var tap in _taps)
            if (Clock.UnscaledTime - tap.Time > SpinnerDelay)
                tap.Show();
    }

    void End(Predicate<Tap> hasEnded)
    {
        foreach (var tap in _taps.FindAll(hasEnded))
        {
            _taps.Remove(tap);
            tap.Hide();
            if (tap.Button && !_taps.Exists(other => other.Button == tap.Button))
                tap.Button.IsWaiting = false;
        }
    }

    /// <summary>
    /// A pending request of a click. If a click has sent several, their spinners appear together and look like one.
    /// </summary>
    sealed class Tap(Button button, RemoteDataPackage request, double time)
    {
        ResourceTask<SceneObject> _spinner;

        public Button Button => button;
        public RemoteDataPackage Request => request;
        public double Time => time;

        public void Show()
        {
            if (_spinner == null && button)
                _spinner = ResourceManager.Instance.Instantiate("ButtonSpinner", new(button.Transform)).AddToSelf();
        }

        public void Hide() => _spinner?.Release();
    }
}
