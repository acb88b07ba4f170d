namespace Veltrix.Inputs;

/// <summary>A named control of the game, such as "Jump", with its value. Any number of devices can drive it.</summary>
public partial class GameInput(string name)
{
    public readonly string _Name = name;
    public float _Value;

    /// <summary>The devices that drive the input; only the first one in use counts.</summary>
    public List<InputInfo> pModifiers { get; } = [];

    public void AddModifier(InputInfo info)
    {
        info.CreateProcessor();
        pModifiers.Add(info);
    }

    public void Update()
    {
        foreach (InputInfo info in pModifiers)
        {
            if (IsEnabled(info) && info.pProcessor!.Update(this))
            {
                return;
            }
        }
        _Value = 0f;
    }

    public void LateUpdate()
    {
        foreach (InputInfo info in pModifiers)
        {
            info.pProcessor?.LateUpdate();
        }
    }

    public bool IsPressed()
    {
        foreach (InputInfo info in pModifiers)
        {
            if (IsEnabled(info) && info.pProcessor!.IsPressed())
            {
                return true;
            }
        }
        return false;
    }

    public bool IsDown()
    {
        foreach (InputInfo info in pModifiers)
        {
            if (IsEnabled(info) && info.pProcessor!.IsDown())
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Whether a device was released. Side effect: sets the value to 0, unless the first enabled device was released.</summary>
    public bool IsUp()
    {
        foreach (InputInfo info in pModifiers)
        {
            if (IsEnabled(info))
            {
                if (info.pProcessor!.IsUp())
                {
                    return true;
                }
                _Value = 0f;
            }
        }
        return false;
    }

    /// <summary>Changes the value by the device's step per second, within the device's range.</summary>
    public void SetValue(InputInfo info)
    {
        float value = _Value + (Runtime.Current.Time.Delta * info._Step);
        _Value = Math.Clamp(value, Math.Min(info._MinVal, info._MaxVal), Math.Max(info._MinVal, info._MaxVal));
    }

    /// <summary>
    /// Maps an axis of a reading, from -1 to 1, to the device's range. Returns false and changes nothing if the device uses only the
    /// other half of the axis.
    /// </summary>
    public bool SetValueFromAxis(Vector3 reading, InputInfo info)
    {
        float axis = info._Axis switch
        {
            Axis.HORIZONTAL or Axis.HORIZONTAL_POSITIVE or Axis.HORIZONTAL_NEGATIVE => reading.X,
            Axis.VERTICAL or Axis.VERTICAL_POSITIVE or Axis.VERTICAL_NEGATIVE => reading.Y,
            _ => reading.Z,
        };
        float value = info._MinVal + ((axis + 1f) * 0.5f * (info._MaxVal - info._MinVal));
        bool isUsedHalf = info._Axis switch
        {
            Axis.HORIZONTAL or Axis.VERTICAL or Axis.DEPTH => true,
            Axis.HORIZONTAL_POSITIVE or Axis.VERTICAL_POSITIVE => value > 0f,
            Axis.HORIZONTAL_NEGATIVE or Axis.VERTICAL_NEGATIVE => value < 0f,
            _ => false,
        };
        if (isUsedHalf)
        {
            _Value = value;
        }
        return isUsedHalf;
    }

    /// <summary>Returns the last device of exactly this type.</summary>
    public InputInfo? GetInputOfType(InputType type) => pModifiers.FindLast(info => info._Type == type);

    public void Clear()
    {
        pModifiers.ForEach(static info => info.Clear());
        pModifiers.Clear();
    }

    private bool IsEnabled(InputInfo info) => info.pProcessor is not null && (info._Type & mDisabledInputType) == 0;
}
