namespace Korvo.LocalServer;

/// <summary>The emoticons that the players of a battle show each other.</summary>
public sealed class BattleEmoticons
{
    readonly List<(int Step, Side Who, string Emotion)> _emoticons = [];

    /// <summary>Adds an emoticon, unless the same side shows another one within a second.</summary>
    public void Add(Side side, string emoticon, int step)
    {
        if (!_emoticons.Exists(other => other.Who == side && Math.Abs(other.Step - step) < Fight.StepsPerSecond))
            _emoticons.Add((step, side, emoticon));
    }

    public List<BattleUpdateModel.Emoticon> GetEmoticons(int step)
    {
        _emoticons.RemoveAll(face => face.Step < step - Fight.StepsPerSecond);
        return
        [
            .. _emoticons
                .Where(face => face.Step == step)
                .Select(face => new BattleUpdateModel.Emoticon
                {
                    Id = face.Emotion,
                    OwnerId = face.Who.Party.Player,
                    Team = (int)face.Who.Team,
                }),
        ];
    }
}
