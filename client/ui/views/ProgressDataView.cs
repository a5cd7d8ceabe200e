/*
 * Writes numbers from the data to a slider or an image. Created picks the control, UpdateData
 * replaces the subscriptions, and Fill receives each value, which it sets at once or, for an image
 * with _useAnimation, approaches with a tween. The label has its own data name and subscription.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Fills a bar to a value between 0 and 1, and can set the text of a label beside it.</summary>
[Binds(typeof(Image), nameof(Image.FillAmount))]
[Binds(typeof(Slider), nameof(Slider.Value))]
public class ProgressDataView : AbstractDataView
{
    const float AnimationTime = 2.25f;

    Slider _slider;
    Image _image;

    [Unused]
    DataObject _labelDataObject;

    [Unused]
    UniversalTextComponent _label;

    [Unused]
    bool _useAnimation;
    CompositeDisposable _compositeDisposable = new();
    Tween _tween;
    float _currentValue;

    protected override void Created()
    {
        // A control that is already set is kept. Otherwise a slider takes precedence, and an image
        // is only looked up without one.
        if (!_slider && !_image)
        {
            _slider = GetComponent<Slider>();
            _image = _slider ? null : GetComponent<Image>();
        }
        base.Created();
    }

    protected override void Destroyed()
    {
        _tween?.Kill();
        base.Destroyed();
        _compositeDisposable.Dispose();
    }

    [Unused]
    public void ForceUpdate() => UpdateData();

    protected override void UpdateData()
    {
        ResetSubscriptions(ref _compositeDisposable);
        // If GetData returns null, the bar keeps its last value. A null that arrives through the
        // subscription empties it, because Convert.ToSingle turns null into 0.
        if ((_slider || _image) && GetData(DataName) is { } value)
            SubscribeIfPossible(value, v => Fill(Convert.ToSingle(v)), _compositeDisposable);
        if (_label && _labelDataObject != null && GetData(_labelDataObject.Data) is { } text)
            SubscribeIfPossible(text, t => _label.SetText(t as string), _compositeDisposable);
    }

    protected override void SetOutput(object obj) { }

    void Fill(float value)
    {
        if (!_useAnimation)
        {
            if (_slider)
                _slider.Value = value;
            if (_image)
                _image.FillAmount = value;
            return;
        }
        if (!_image)
            return;
        // The new tween starts from the fill reached so far: if a new value of 1 interrupts the
        // old tween at 0.5, the bar runs from 0.5 to 1.
        _tween?.Kill();
        _currentValue = value;
        _tween = Tween
            .To(() => _image.FillAmount, fill => _image.FillAmount = fill, value, AnimationTime, Ease.Linear)
            .OwnedBy(_image)
            .OnEnd(() =>
            {
                if (_image)
                    _image.FillAmount = _currentValue;
                _tween = null;
            });
    }
}
