namespace Korvo.UI;

using System.Collections;
using Korvo.Engine;
using Korvo.Social;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Shows the three clan members who have helped the most. If there are fewer, the other rows are hidden.
/// </summary>
public sealed class ClanAidLeaderboardDataView : FormattedTextDataView
{
    const int Ranks = 3;

    /// <summary>The rows, ordered by rank like the lists below.</summary>
    [Authored]
    List<SceneObject> _rows = [];

    [Authored]
    List<ImageComponent> _avatars = [];

    [Authored]
    List<ImageComponent> _frames = [];

    [Authored]
    List<UniversalTextComponent> _names = [];

    [Authored]
    List<UniversalTextComponent> _helpPoints = [];

    protected override void SetOutput(object obj)
    {
        if (obj is not IList members)
            return;
        for (int rank = 0; rank < Ranks; rank++)
        {
            var member = rank < members.Count ? members[rank] as ClanMemberEntity : null;
            _rows.ElementAtOrDefault(rank)?.SetActive(member != null);
            if (member == null)
                continue;

            _avatars[rank].SetOutput(member.Avatar);
            _frames[rank].SetOutput(member.Frame);
            _names[rank].SetText(member.Name);
            _helpPoints[rank].SetText(ApplyFormat(member.HonorPoints));
        }
    }
}
