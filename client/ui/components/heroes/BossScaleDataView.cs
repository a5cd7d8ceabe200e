namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Tower;

/// <summary>Enlarges the image of a tower enemy if it is a boss.</summary>
public sealed class BossScaleDataView : AbstractDataView
{
    [Authored("scales")]
    RectTransform _targetTransform;
    Vector3 _originalScale;

    protected override void Created()
    {
        _originalScale = _targetTransform.LocalScale;
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        if (obj is TowerEnemyData enemy)
            _targetTransform.LocalScale = _originalScale + new Vector3(enemy.IsBoss ? enemy.BossScaleOffset : 0);
    }
}
