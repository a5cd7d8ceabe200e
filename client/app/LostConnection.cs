namespace Korvo.App;

using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Tasks;

/// <summary>
/// Tells the player that the connection is lost. Continues when the player confirms or a server responds.
/// </summary>
public sealed class LostConnection(TaskFactory taskFactory)
{
    /// <summary>Seconds before the first attempt, so that the player can read the message.</summary>
    const double TimeToRead = 1;

    /// <summary>The last message of <see cref="ShowConnectionLost"/>, with its search for a server.</summary>
    IDisposable _lastReconnection;

    /// <summary>
    /// Whether the player has signed in on another device. The game must then wait until the player confirms.
    /// Otherwise, the two devices would disconnect each other forever.
    /// </summary>
    public bool IsSignedInElsewhere { get; private set; }

    /// <returns>
    /// Removes the message when disposed. Before the player confirms it, only a restart of the client does so, and the
    /// new client starts with its own <see cref="LostConnection"/>.
    /// </returns>
    public IDisposable ShowSignedInElsewhere(string message, Action onConfirmed)
    {
        _lastReconnection?.Dispose();
        IsSignedInElsewhere = true;
        return Error.ShowUntilAnswered(
            message,
            () =>
            {
                IsSignedInElsewhere = false;
                onConfirmed();
            }
        );
    }

    /// <param name="onContinue">Called when a server responds, or when the player does not want to wait for it.</param>
    /// <returns>Removes the message and stops the search when it is disposed.</returns>
    public IDisposable ShowConnectionLost(string message, Action onContinue)
    {
        _lastReconnection?.Dispose(); // Replaces an earlier message: a battle loses two connections at once.
        var reconnection = new CompositeDisposable();
        _lastReconnection = reconnection;
        if (IsSignedInElsewhere)
            return reconnection; // The message about the other device stays until the player confirms it.

        var serverSearch = taskFactory.Create<GetHostDataTask>().SetRetryTime(double.PositiveInfinity);
        string hint = "message.goes_on_by_itself".Translate();
        reconnection.Add(Error.ShowUntilAnswered($"{message.Translate(showUnfoundKey: false)}\n{hint}", Continue));
        reconnection.Add(Clock.After(TimeToRead, StartSearch, unscaled: true));
        return reconnection;

        // Ignores errors, because the message stays, and the player can continue himself.
        void StartSearch() => reconnection.Add(serverSearch.Subscribe(_ => Continue(), _ => { }));

        void Continue()
        {
            reconnection.Dispose();
            onContinue();
        }
    }
}
