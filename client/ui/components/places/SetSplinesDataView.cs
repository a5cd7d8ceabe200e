namespace Korvo.UI;

using System.Collections;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>
/// Passes the paths of a campaign map, and the progress of its missions, to the graphic that draws them.
/// </summary>
public sealed class SetSplinesDataView : AbstractDataView
{
    [Authored("missions")]
    DataObject _missionsDataName;

    [Authored("settings")]
    DataObject _linesSettingsDataName;

    [Authored]
    DrawSpline _spline;

    protected override void SetOutput(object obj)
    {
        if (obj is not CampaignWaysData ways)
        {
            _spline.SetSplines(splines: null, separators: null);
            return;
        }
        if (GetData(_linesSettingsDataName?.Data) is MapLinesSettings settings)
            _spline.SetSettings(settings);

        var missions = (GetData(_missionsDataName?.Data) as IEnumerable)?.OfType<BaseMission>() ?? [];
        var separators = new LineSeparators(missions, ways);
        _spline.SetSplines(ways.Splines, separators);
    }
}
