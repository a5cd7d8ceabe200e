namespace Korvo.App;

using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>
/// Tells the player that no server is there. The game goes on when he says so, or by itself as soon as one answers.
/// </summary>
public sealed class LostConnection(TaskFactory taskFactory)
{
    /// <summary>Seconds, in which the player may see what has happened.</summary>
    const double TimeToRead = 1;

    IDisposable _attempts;

    /// <returns>Ends this, without taking away a message that is shown.</returns>
    public IDisposable Tell(string message, Action goOn)
    {
        _attempts?.Dispose(); // in a battle, two connections are lost at once
        var attempts = new CompositeDisposable();
        _attempts = attempts;
        var search = taskFactory.Create<GetHostDataTask>().SetPatience(double.PositiveInfinity);
        string hint = "message.goes_on_by_itself".Translate();
        attempts.Add(Error.ShowUntilAnswered($"{message.Translate(showUnfoundKey: false)}\n{hint}", GoOn));
        attempts.Add(Clock.After(TimeToRead, Search, unscaled: true));
        return attempts;

        void Search() => attempts.Add(search.Subscribe(_ => GoOn(), _ => { }));

        void GoOn()
        {
            attempts.Dispose();
            if (DialogWindow.IsAnyShowed)
                DialogWindow.Instance.HideDialog();
            goOn();
        }
    }
}
