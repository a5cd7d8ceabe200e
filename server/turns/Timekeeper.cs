namespace Korvo.LocalServer;

/// <summary>
/// Runs what has fallen due, for players who are there or not: each as a turn of its own, in the order of their times.
/// </summary>
sealed class Timekeeper(GameServer server)
{
    static readonly TimeSpan Respite = TimeSpan.FromMinutes(1);

    DateTimeOffset _restsUntil;

    public void CatchUp()
    {
        var lost = server.Clock.Follow();
        var now = server.Now;
        if (now < _restsUntil && lost == default)
            return;
        try
        {
            server.Clock.Save();
            if (lost != default)
                SetRight(new(lost));
            server.Store.Commit();
            while (server.Timers.Next(now) is { } timer)
                Run(timer, now);
        }
        catch (Exception e)
        {
            server.Store.Undo();
            server.Journal.Fault($"The timers failed: {e}");
            _restsUntil = now + Respite;
        }
    }

    void SetRight(ClockSetRight clock)
    {
        var transaction = new Transaction(server, server.Now);
        transaction.Run(() => server.Accounts.People().ForEach(player => transaction.Of(player).Announce(clock)));
    }

    /// <summary>
    /// One that is refused keeps nothing but its own next time, so that a stand-in does not stop for good at one
    /// refusal. One that fails is tried again later, and keeps no other waiting.
    /// </summary>
    void Run(StoredTimer timer, DateTimeOffset now)
    {
        var transaction = new Transaction(server, timer.Due) { Timer = timer, Occasion = timer.Name };
        try
        {
            transaction.Run(() =>
            {
                Remove();
                var turn = transaction.OfPlayerOrRealm(timer.Player);
                if (!server.Rules.Timers.TryGetValue(timer.Name, out var method))
                    server.Journal.Fault($"The timer {timer.Name} has no rule and is dropped.");
                else
                    Rulebook.Call(method, method.GetParameters().Length == 1 ? [turn] : [turn, timer.Subject]);
            });
        }
        catch (Refusal)
        {
            if (transaction.Timer == timer)
                Remove();
            else
                server.Timers.Set(transaction.Timer);
        }
        catch (Exception e)
        {
            server.Journal.Fault($"The timer {timer.Name} failed: {e}");
            server.Timers.Set(timer with { Due = now + Respite });
        }
        server.Store.Commit();

        void Remove() => server.Timers.Remove(timer.Player, timer.Name, timer.Subject);
    }
}
