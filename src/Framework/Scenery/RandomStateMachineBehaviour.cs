namespace Veltrix.Scenery;

/// <summary>Chooses a random state when a group of states is entered, and writes its index into a parameter.</summary>
public class RandomStateMachineBehaviour : GroupBehaviour
{
    public string _Parameter = "";

    /// <summary>Weight of each state; the weights need not add up to 1.</summary>
    public float[] _Probability = [];

    public override void OnGroupEntered(GraphPlayer player) => player.SetInt(_Parameter, ChooseState());

    private int ChooseState()
    {
        float total = 0f;
        Array.ForEach(_Probability, weight => total += weight);
        float remainder = total * Runtime.Current.Random.Value;
        for (int i = 0; i < _Probability.Length; i++)
        {
            if (remainder < _Probability[i])
            {
                return i;
            }
            remainder -= _Probability[i];
        }
        return _Probability.Length - 1;
    }
}
