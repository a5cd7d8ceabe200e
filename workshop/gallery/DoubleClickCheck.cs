namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.UI;

/// <summary>
/// Clicks every button of every window twice, as many people do. The second click must never cost anything.
/// </summary>
public sealed class DoubleClickCheck
{
    const double ClickPause = 0.4;

    /// <summary>The pause on buttons that allow quick repeats. A slower second click there is intended.</summary>
    const double QuickClickPause = 0.15;

    readonly HashSet<(string Window, string Name)> _testedButtons = [];
    readonly List<string> _problems = [];
    Driver _game;

    /// <param name="groupIndex">The windows are split into groups. This is the index of the group to check.</param>
    /// <returns>A description of each second click that cost something.</returns>
    public static List<string> FindUnwantedCosts(int groupIndex, int groupCount)
    {
        var taps = new DoubleClickCheck();
        string[] nodes = null;
        for (int next = groupIndex; nodes == null || next < nodes.Length; )
        {
            // Some buttons end the game, or use up what a later window needs. Then the saved game is loaded again.
            int tried = taps._testedButtons.Count;
            using var pair = new ClientServerPair();
            SavedGame.Get("late").Load(pair);
            taps._game = new Driver(pair.StartGame()).WaitForIdle();
            nodes ??= Gallery.Nodes;
            try
            {
                for (; next < nodes.Length; next += groupCount)
                    taps.TestNode(nodes[next]);
            }
            catch (Exception e)
                when (e is PlayException or TimeoutException or Refusal && taps._testedButtons.Count > tried) { }
        }
        return taps._problems;
    }

    void TestNode(string node)
    {
        Gallery.OpenNode(_game, node);
        while (FindNextButton() is var (name, button, place))
        {
            _game.WaitForButtonAt(place);
            if (!button.AcceptsTaps)
                _problems.Add($"{node}: \"{name}\" is never ready for a tap.");
            _game.TapWithoutWaiting(place).Wait(button.AllowsQuickTaps ? QuickClickPause : ClickPause);
            var between = Inventory;
            bool isTaken = Screen.GetButtonAt(place) is { AcceptsTaps: true };
            _game.TapWithoutWaiting(place).WaitForIdle();
            if (isTaken && DescribeLoss(between, Inventory) is { } loss)
                _problems.Add($"{node}: the second click on \"{name}\" costs {loss}.");
            if (Screen.Graph == null)
                throw new PlayException("The game is restarting.");
            if (Screen.CurrentNode != node || DialogWindow.IsAnyShowed)
                Gallery.OpenNode(_game, node);
        }
    }

    (string Name, Button Button, Vector2 Place)? FindNextButton()
    {
        foreach (var target in Screen.ClickTargets)
            if (
                target.GetComponent<Button>() is { IsInteractable: true } button
                && target.GetComponentInParent<View>() is { } window
                && Screen.GetDisplayName(target) is var name
                && Screen.FindClickPoint(target) is { } place
                && _testedButtons.Add((window.ViewName, name))
            )
                return (name, button, place);
        return null;
    }

    Dictionary<string, long> Inventory =>
        _game.Pair.Server.Game.RunTurn(
            _game.Pair.GuestId,
            turn =>
                turn.Account.Inventory.GroupBy(item => item.TemplateId)
                    .ToDictionary(all => all.Key, all => all.Sum(item => item.Count))
        );

    static string DescribeLoss(Dictionary<string, long> before, Dictionary<string, long> after)
    {
        var lost = before
            .Select(had => (had.Key, Count: had.Value - after.GetValueOrDefault(had.Key)))
            .Where(had => had.Count > 0)
            .Select(had => $"{had.Count} {had.Key}")
            .ToArray();
        return lost.Length == 0 ? null : string.Join(", ", lost);
    }
}
