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

    IDisposable _attempts;

    /// <summary>
    /// Whether the player has signed in on another device. The game must then wait until the player confirms.
    /// Otherwise, the two devices would disconnect each other forever.
    /// </summary>
    public bool IsSignedInElsewhere { get; private set; }

    /// <returns>Removes the message when it is disposed.</returns>
    public IDisposable ShowSignedInElsewhere(string message, Action onConfirmed)
    {
        _attempts?.Dispose();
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

    /// <returns>Removes the message and stops the attempts when it is disposed.</returns>
    public IDisposable ShowConnectionLost(string message, Action onServerFound)
    {
        _attempts?.Dispose(); // Replaces an earlier message: a battle loses two connections at once.
        var attempts = new CompositeDisposable();
        _attempts = attempts;
        if (IsSignedInElsewhere)
            return attempts;
        var search = taskFactory.Create<GetHostDataTask>().SetRetryTime(double.PositiveInfinity);
        string hint = "message.goes_on_by_itself".Translate();
        attempts.Add(Error.ShowUntilAnswered($"{message.Translate(showUnfoundKey: false)}\n{hint}", Continue));
        attempts.Add(Clock.After(TimeToRead, Search, unscaled: true));
        return attempts;

        void Search() => attempts.Add(search.Subscribe(_ => Continue(), _ => { }));

        void Continue()
        {
            attempts.Dispose();
            onServerFound();
        }
    }
}
