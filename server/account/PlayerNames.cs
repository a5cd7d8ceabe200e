namespace Korvo.LocalServer;

/// <summary>Prevents players from choosing the same name, or names that look the same.</summary>
public static class PlayerNames
{
    /// <summary>
    /// Changes the player's name and frees the old name. Throws a <see cref="Refusal"/> if another player has the new
    /// name.
    /// </summary>
    public static void RenamePlayer(this Turn turn, string name)
    {
        var names = turn.GetRecords<PlayerName>();
        // Removes the old name first, because the new one may look similar. A refusal restores it.
        names.Where(nameof(PlayerName.Player), turn.Account.Id).ForEach(names.Remove);
        turn.Require(!turn.IsNameTaken(name), "error_name_taken");

        names.Add(
            new()
            {
                Id = ChatText.GetComparisonKey(name),
                Name = name,
                Player = turn.Account.Id,
            }
        );
        turn.Account.Info.Name = name;
        turn.Refresh(RemoteEventName.player);
        turn.Publish(new AppearanceChanged());
    }

    public static bool IsNameTaken(this Turn turn, string name) =>
        turn.GetRecords<PlayerName>().IsTaken(ChatText.GetComparisonKey(name))
        || turn.GetRecords<PlayerName>()
            .GetTop(nameof(PlayerName.Player), int.MaxValue)
            .Exists(other => Lookalikes.AreConfusable(other.Name ?? other.Id, name));
}

/// <summary>A name that is taken. Its id is the name as <see cref="ChatText.GetComparisonKey"/> returns it.</summary>
public sealed class PlayerName : SharedRecord
{
    /// <summary>The name as the player wrote it; null in old records.</summary>
    public string? Name;

    [Indexed]
    public int Player;
}
