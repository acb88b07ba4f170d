namespace Veltrix.Pet;

/// <summary>Shows the meters of a pet.</summary>
public interface IPetMeterDisplay
{
    void SetMeter(SanctuaryPetMeterType type, float value);

    void SetVisibility(bool visible);
}
