namespace Korvo.UI;

using Korvo.Engine;
using Korvo.GrindBattles;

/// <summary>Has the bar of an expedition on its own object filled anew whenever the window reads its data.</summary>
public sealed class GrindProgressDataView : AbstractDataView
{
    GrindBattlesStorage _grindBattles;

    [Inject]
    void Construct(GrindBattlesStorage grindBattles) => _grindBattles = grindBattles;

    protected override void SetOutput(object obj) => Get<GrindProgressNonDataViewComponent>().UpdateData(_grindBattles);
}
