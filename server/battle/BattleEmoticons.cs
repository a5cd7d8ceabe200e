namespace Korvo.LocalServer;

/// <summary>The emoticons that the players of a battle show each other.</summary>
public sealed class BattleEmoticons
{
    readonly List<(int Step, Side Side, string Id)> _emoticons = [];

    /// <summary>Adds an emoticon, unless the same side shows another one within a second.</summary>
    public void Add(Side side, string emoticon, int step)
    {
        if (!_emoticons.Exists(other => other.Side == side && Math.Abs(other.Step - step) < Fight.StepsPerSecond))
            _emoticons.Add((step, side, emoticon));
    }

    /// <summary>The emoticons that appear in a step.</summary>
    public List<BattleUpdateModel.Emoticon> GetEmoticons(int step) =>
        [
            .. _emoticons
                .Where(emoticon => emoticon.Step == step)
                .Select(emoticon => new BattleUpdateModel.Emoticon
                {
                    Id = emoticon.Id,
                    OwnerId = emoticon.Side.Party.Player,
                    Team = (int)emoticon.Side.Team,
                }),
        ];
}
