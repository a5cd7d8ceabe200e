namespace Korvo.UI;

using Korvo.Engine;
using Korvo.GrindBattles;

/// <summary>Updates the progress bar on the same object whenever the window updates its data.</summary>
public sealed class GrindProgressDataView : AbstractDataView
{
    GrindBattlesStorage _grindBattles;

    [Inject]
    void Construct(GrindBattlesStorage grindBattles) => _grindBattles = grindBattles;

    protected override void SetOutput(object obj) =>
        GetComponent<GrindProgressNonDataViewComponent>().UpdateData(_grindBattles);
}
