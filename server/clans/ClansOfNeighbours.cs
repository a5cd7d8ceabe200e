namespace Korvo.LocalServer;

/// <summary>
/// The clans that neighbours have founded, so that one who plays alone finds company. Each goes by the same rules as a player.
/// </summary>
static class ClansOfNeighbours
{
    /// <summary>Founds those that there are not yet. Some neighbours stay without a clan, for those of players.</summary>
    public static void SettleClans(this Turn turn)
    {
        var missing = turn.Content.Rules.Clans.Clans.FindAll(clan => turn.All<Clan>().Find(clan.Id) == null);
        if (missing.Count == 0 || turn.Neighbours() is not [_, ..] neighbours) return;
        foreach (var founded in missing)
        {
            var free = neighbours.Index().Where(one => turn.With(one.Item).Clan() == null);
            var members = free.OrderBy(one => Math.Abs(one.Index - founded.Standing)).Take(founded.Members).Select(one => turn.With(one.Item)).ToList();
            if (members.Count == 0) continue;
            var clan = turn.All<Clan>().Add(new()
            {
                Id = founded.Id, Name = turn.Content.Text(founded.Id + ".name"), PlainName = turn.Content.Text(founded.Id + ".name").ToLowerInvariant(),
                Tag = founded.Tag, Language = founded.Language, Crest = founded.Crest, AutoJoin = founded.AutoJoin, MinimalPower = founded.MinimalPower,
                Description = turn.Content.Text(founded.Id + ".text"), PrivateDescription = turn.Content.Text(founded.Id + ".inside"),
                Founded = turn.UnixNow, Leader = members[0].Account.Id,
            });
            members.ForEach(member => member.JoinClan(clan));
        }
    }
}
