/*
 * Sets up the overlay's hand in three calls: the object where it starts, the object to which it
 * goes, and then the animation with an offset for each. The script's name given to the last call
 * is the one that HidePointerUnit uses to stop the hand.
 */
namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Shows a hand that drags from one object to another. Without a second object, it does not move.</summary>
[Unused]
public sealed class ShowPointerUnit : TutorialUnit
{
    ValueInput<SceneObject> ShowOnObject;
    ValueInput<Vector2> ObjectOffset;
    ValueInput<SceneObject> MoveToObject;
    ValueInput<Vector2> MoveToObjectOffset;
    SpecialReactiveProperty<TutorialObject> _tutorialObject;

    [Inject]
    void Construct(SpecialReactiveProperty<TutorialObject> tutorialObject) => _tutorialObject = tutorialObject;

    protected override void Definition()
    {
        base.Definition();
        ShowOnObject = ValueInput<SceneObject>(nameof(ShowOnObject));
        ObjectOffset = ValueInput<Vector2>(nameof(ObjectOffset));
        MoveToObject = ValueInput<SceneObject>(nameof(MoveToObject));
        MoveToObjectOffset = ValueInput<Vector2>(nameof(MoveToObjectOffset));
    }

    protected override void InnerAction()
    {
        var start = _flow.GetValue(ShowOnObject).OrNull();
        if (start == null)
        {
            // The script's name in the entry shows which script has to be corrected. The hand is
            // not touched, so one that is already shown stays.
            VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {_flow.Runner.Name} GetType Show on object is null");
            return;
        }

        var hand = _tutorialObject.Value.HandPointer;
        // Both objects must be set before the animation starts, because StartHandAnimation
        // receives only the offsets and the name.
        hand.SetPointerObject(start);
        // Without a target, the start object serves as both ends, but MoveToObjectOffset is still
        // passed on below.
        hand.SetMoveObject(_flow.GetValue(MoveToObject).OrNull() ?? start);
        hand.StartHandAnimation(_flow.GetValue(ObjectOffset), _flow.GetValue(MoveToObjectOffset), _flow.Runner.Name);
    }
}
