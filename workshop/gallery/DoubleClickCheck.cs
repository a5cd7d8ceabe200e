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
        var check = new DoubleClickCheck();
        string[] nodes;
        int next = groupIndex;
        do
        {
            using var pair = new ClientServerPair();
            SavedGame.Get("late").Load(pair);
            check._game = new Driver(pair.StartGame()).WaitForIdle();
            nodes = Gallery.Nodes;

            int testedBefore = check._testedButtons.Count;
            try
            {
                for (; next < nodes.Length; next += groupCount)
                    check.TestNode(nodes[next]);
            }
            catch (Exception e) when (e is PlayException or TimeoutException or Refusal)
            {
                // Some buttons end the game, or use up what a later window needs. Then the saved game is loaded again,
                // and the remaining buttons of this window are tested.
                bool hasProgress = check._testedButtons.Count > testedBefore;
                if (!hasProgress)
                    throw;
            }
        } while (next < nodes.Length);
        return check._problems;
    }

    void TestNode(string node)
    {
        Gallery.OpenNode(_game, node);
        while (FindNextButton() is { } next)
        {
            var (name, button, place) = next;
            _game.WaitForButtonAt(place);
            if (!button.AcceptsTaps)
                _problems.Add($"{node}: \"{name}\" is never ready for a tap.");

            _game.TapWithoutWaiting(place).Wait(button.AllowsQuickTaps ? QuickClickPause : ClickPause);
            var inventoryAfterFirst = Inventory;
            bool acceptsSecond = Screen.GetButtonAt(place) is { AcceptsTaps: true };
            _game.TapWithoutWaiting(place).WaitForIdle();
            if (acceptsSecond && DescribeLoss(inventoryAfterFirst, Inventory) is { } loss)
                _problems.Add($"{node}: the second click on \"{name}\" costs {loss}.");

            if (Screen.Graph == null)
                throw new PlayException("The game is restarting.");
            if (Screen.CurrentNode != node || DialogWindow.IsAnyShowed)
                Gallery.OpenNode(_game, node);
        }
    }

    /// <summary>Finds a visible button that was not tested yet, and marks it as tested.</summary>
    (string Name, Button Button, Vector2 Place)? FindNextButton()
    {
        foreach (var target in Screen.ClickTargets)
        {
            var button = target.GetComponent<Button>();
            var window = target.GetComponentInParent<View>();
            if (button is not { IsInteractable: true } || window == null)
                continue;
            if (Screen.FindClickPoint(target) is not { } place)
                continue;

            string name = Screen.GetDisplayName(target);
            bool isNew = _testedButtons.Add((window.ViewName, name));
            if (isNew)
                return (name, button, place);
        }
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
