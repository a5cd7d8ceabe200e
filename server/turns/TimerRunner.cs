namespace Korvo.LocalServer;

/// <summary>Runs the due timers of all players, online or not, by time. Each one gets its own turn.</summary>
sealed class TimerRunner(GameServer server)
{
    static readonly TimeSpan RetryDelay = TimeSpan.FromMinutes(1);

    DateTimeOffset _pausedUntil;

    public void RunDueTimers()
    {
        var lostTime = server.Clock.Synchronize();
        bool isClockCorrected = lostTime != default;
        var now = server.Now;
        bool isPaused = now < _pausedUntil;
        // Each correction is reported only once, so it is handled even during the pause, together with the timers.
        if (isPaused && !isClockCorrected)
            return;

        try
        {
            server.Clock.Save();
            server.Store.Commit();
            if (isClockCorrected)
                PublishClockCorrection(new(lostTime));
            while (server.Timers.FindDue(now) is { } timer)
                RunTimer(timer, now);
        }
        catch (Exception e)
        {
            server.Store.Rollback();
            server.ServerLog.Error($"The timers failed: {e}");
            _pausedUntil = now + RetryDelay;
        }
    }

    /// <summary>Each player has his own transaction, so that damaged data of one does not affect the others.</summary>
    void PublishClockCorrection(ClockCorrected clock)
    {
        foreach (int player in server.Accounts.GetPlayerIds())
        {
            var transaction = new Transaction(server, server.Now);
            try
            {
                transaction.Run(() => transaction.GetTurn(player).Publish(clock));
            }
            catch (Exception e)
            {
                server.ServerLog.Error($"Player {player} gets no time back after the clock's correction: {e}");
            }
        }
    }

    /// <summary>
    /// If a timer's method is refused, everything is undone except its next time, so that a bot goes on after a
    /// refusal. If the method fails with another exception, the timer runs again later and does not delay other timers.
    /// </summary>
    void RunTimer(StoredTimer timer, DateTimeOffset now)
    {
        var transaction = new Transaction(server, timer.Due) { Timer = timer, AnalyticsContext = timer.Name };
        try
        {
            transaction.Run(() =>
            {
                Remove();
                var turn = transaction.GetPlayerOrRealmTurn(timer.Player);
                if (!server.Handlers.TimerHandlers.TryGetValue(timer.Name, out var method))
                    server.ServerLog.Error($"The timer {timer.Name} has no handler and was removed.");
                else
                    HandlerRegistry.Invoke(method, method.GetParameters().Length == 1 ? [turn] : [turn, timer.Subject]);
            });
        }
        catch (Refusal)
        {
            if (transaction.NextRun != null)
                server.Timers.Set(transaction.NextRun);
            else
                Remove();
        }
        catch (Exception e)
        {
            server.ServerLog.Error($"The timer {timer.Name} failed: {e}");
            server.Timers.Set(timer with { Due = now + RetryDelay });
        }
        server.Store.Commit();

        void Remove() => server.Timers.Remove(timer.Player, timer.Name, timer.Subject);
    }
}
