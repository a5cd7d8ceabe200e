namespace Korvo.LocalServer;

/// <summary>Sees to it that no two players choose the same name, or two that look the same.</summary>
public static class PlayerNames
{
    /// <summary>The player's old name becomes free. One that another has is refused.</summary>
    public static void Rename(this Turn turn, string name)
    {
        var names = turn.GetRecords<PlayerName>();
        names.Where(nameof(PlayerName.Player), turn.Account.Id).ForEach(names.Remove);
        turn.Require(!turn.IsNameTaken(name), "error_name_taken");
        names.Add(
            new()
            {
                Id = ChatText.Folded(name),
                Name = name,
                Player = turn.Account.Id,
            }
        );
        turn.Account.Info.Name = name;
        turn.Refresh(RemoteEventName.player);
        turn.Announce(new AppearanceChanged());
    }

    public static bool IsNameTaken(this Turn turn, string name) =>
        turn.GetRecords<PlayerName>().IsTaken(ChatText.Folded(name))
        || turn.GetRecords<PlayerName>()
            .GetTop(nameof(PlayerName.Player), int.MaxValue)
            .Exists(other => Lookalikes.AreAlike(other.Name ?? other.Id, name));
}

/// <summary>A name that is taken; its id is what <see cref="ChatText.Folded"/> makes of it.</summary>
public sealed class PlayerName : SharedRecord
{
    /// <summary>As its player writes it; null if he took it before that was kept.</summary>
    public string? Name;

    [Indexed]
    public int Player;
}
