namespace Veltrix.Scenery;

/// <summary>Lets chance decide which state of a group begins: it writes the number of one into a parameter.</summary>
public class RandomStateMachineBehaviour : GroupBehaviour
{
    public string _Parameter = "";

    /// <summary>How much each state counts beside the others.</summary>
    public float[] _Probability = [];

    public override void OnGroupEntered(GraphPlayer player) => player.SetInt(_Parameter, Choose());

    private int Choose()
    {
        float total = 0f;
        Array.ForEach(_Probability, weight => total += weight);
        float left = total * Runtime.Current.Random.Value;
        for (int i = 0; i < _Probability.Length; i++)
        {
            if (left < _Probability[i])
            {
                return i;
            }
            left -= _Probability[i];
        }
        return _Probability.Length - 1;
    }
}
