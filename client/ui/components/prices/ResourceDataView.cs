namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// Shows "have/need" for the item of a list element. If the player has too few, his number is coloured and not
/// abbreviated.
/// </summary>
public class ResourceDataView : AbstractDataView
{
    static readonly long[] _limits = [1000, 1_000_000, 1_000_000_000];
    static readonly string[] _limitKeys = ["K", "M", "B"];
    static int _idGenerator;

    /// <summary>By default the nearest one above this object.</summary>
    SubDataViewModel _subDataModel;

    /// <summary>By default the label on the same object.</summary>
    [Authored]
    Label _targetText;

    [Authored]
    Color _negativeColor = Color.Parse("FF8A7A");

    protected Player _player;
    string _updateName;

    [Inject]
    void Construct(Player player) => _player = player;

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    protected override void Created()
    {
        _subDataModel = _subDataModel.OrNull() ?? Object.GetComponentInParent<SubDataViewModel>();
        _targetText = _targetText.OrNull() ?? GetComponent<Label>();
        base.Created();

        // The view shows the list element itself, and not a part of it. So it has no data name, and needs a name of its
        // own for the updates.
        _updateName = nameof(ResourceDataView) + _idGenerator++;
        _subDataModel.OrNull()?.AddOnUpdate(_updateName, ViewModelUpdated);
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _subDataModel?.RemoveOnUpdate(_updateName, ViewModelUpdated);
    }

    protected override void UpdateData() => SetOutput(_subDataModel.OrNull()?.Object);

    protected override void SetOutput(object obj)
    {
        if (obj is not ItemBase item)
            return;

        bool isEnough = _player.ArtifactsStorage.IsHaveItem(item, out long have, compareVisualIdForArtifacts: false);
        string count = isEnough ? ConvertToShortDigits(have) : $"<color=#{ToHex(_negativeColor)}>{have}</color>";
        _targetText.Text = $"{count}/{item.ItemCount}";
    }

    /// <summary>The colour without its alpha, as "RRGGBB".</summary>
    static string ToHex(Color color)
    {
        return $"{ToByte(color.R):X2}{ToByte(color.G):X2}{ToByte(color.B):X2}";

        static int ToByte(float part) => (int)MathF.Round(part * 255);
    }

    /// <summary>Rounds down: 1999 is 1K.</summary>
    protected static string ConvertToShortDigits(long number)
    {
        int step = Array.FindLastIndex(_limits, limit => number >= limit);
        return step < 0 ? $"{number}" : $"{number / _limits[step]}{_limitKeys[step]}";
    }
}
