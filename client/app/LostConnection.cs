namespace Korvo.App;

using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Tasks;

/// <summary>
/// Tells the player that no server is there. The game goes on when he says so, or by itself as soon as one answers.
/// </summary>
public sealed class LostConnection(TaskFactory taskFactory)
{
    /// <summary>Seconds, in which the player may see what has happened.</summary>
    const double TimeToRead = 1;

    IDisposable _attempts;

    /// <summary>
    /// Another device has the account. Until the player wants it back, nothing goes on by itself: two devices that did
    /// would throw each other out for ever.
    /// </summary>
    public bool IsAccountElsewhere { get; private set; }

    /// <returns>Ends this.</returns>
    public IDisposable TellAccountIsElsewhere(string message, Action takeBack)
    {
        _attempts?.Dispose();
        IsAccountElsewhere = true;
        return Error.ShowUntilAnswered(
            message,
            () =>
            {
                IsAccountElsewhere = false;
                takeBack();
            }
        );
    }

    /// <returns>Ends this.</returns>
    public IDisposable Tell(string message, Action goOn)
    {
        _attempts?.Dispose(); // in a battle, two connections are lost at once
        var attempts = new CompositeDisposable();
        _attempts = attempts;
        if (IsAccountElsewhere)
            return attempts;
        var search = taskFactory.Create<GetHostDataTask>().SetPatience(double.PositiveInfinity);
        string hint = "message.goes_on_by_itself".Translate();
        attempts.Add(Error.ShowUntilAnswered($"{message.Translate(showUnfoundKey: false)}\n{hint}", GoOn));
        attempts.Add(Clock.After(TimeToRead, Search, unscaled: true));
        return attempts;

        void Search() => attempts.Add(search.Subscribe(_ => GoOn(), _ => { }));

        void GoOn()
        {
            attempts.Dispose();
            goOn();
        }
    }
}
